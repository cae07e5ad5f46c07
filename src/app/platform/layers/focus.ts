/** Remembers who has the focus. The function gives it back, but on a phone not to a text field: its keyboard would open. */
export function rememberFocus(): () => void {
  const element = document.activeElement;
  return () => {
    if (!(element instanceof HTMLElement)) return;
    if (element.matches('input, textarea') && matchMedia('(pointer: coarse)').matches) return;
    element.focus({ preventScroll: true });
  };
}
