/** The few entries of the plain store that belong to one tab of a browser. They lie beside its token and go with it. */
export class TabEntries {
  private readonly texts = new Map<string, string>();
  private readonly keys: ReadonlySet<string>;

  /** The first key is that of the user's id. */
  constructor(private readonly names: readonly string[]) {
    this.keys = new Set(names);
    for (const key of names) {
      const text = attempt(() => sessionStorage.getItem(key));
      if (text != null) this.texts.set(key, text);
    }
  }

  /** Who is signed in here, as it is stored; the empty text before anybody has been. */
  get owner(): string {
    return this.texts.get(this.names[0]) ?? '';
  }

  holds(key: string): boolean {
    return this.keys.has(key);
  }

  get(key: string): string | undefined {
    return this.texts.get(key);
  }

  set(key: string, text: string): void {
    this.texts.set(key, text);
    attempt(() => sessionStorage.setItem(key, text));
  }

  remove(key: string): void {
    this.texts.delete(key);
    attempt(() => sessionStorage.removeItem(key));
  }

  clear(): void {
    for (const key of this.names) this.remove(key);
  }
}

/** A browser that keeps nothing asks for a new sign-in after each reload. */
function attempt<T>(access: () => T): T | undefined {
  try {
    return access();
  } catch {
    return undefined;
  }
}
