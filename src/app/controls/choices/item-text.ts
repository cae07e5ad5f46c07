/** What is shown of a choice: a field of the record, or the value itself. */
export function textOf(item: unknown, field: string | null | undefined): string {
  const text = field && item ? (item as Record<string, unknown>)[field] : item;
  return text === null || text === undefined ? '' : String(text);
}
