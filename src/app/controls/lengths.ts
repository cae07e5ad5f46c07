/** Lengths as hosts give them (8, "100%", "12 12") as style sheets take them; a bare number is in pixels. */
export function toLength(value: number | string | null | undefined): string | null {
  if (value === null || value === undefined || value === '') return null;
  return String(value).replace(/(?<![\w.-])-?\d+(\.\d+)?(?![\w.%])/g, '$&px');
}
