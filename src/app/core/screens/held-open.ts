/** Open as long as anybody holds it open. Each gives back a hold of its own, so none can close it for another. */
export class HeldOpen {
  private readonly holders = new Set<object>();

  get isOpen(): boolean {
    return this.holders.size > 0;
  }

  /** Gives back its own end. */
  hold(): () => void {
    const holder = {};
    this.holders.add(holder);
    return () => void this.holders.delete(holder);
  }

  async during<T>(show: () => Promise<T>): Promise<T> {
    const end = this.hold();
    try {
      return await show();
    } finally {
      end();
    }
  }
}
