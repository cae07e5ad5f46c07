/** Remembers who has the focus. The function gives it back, but not to a text field: a phone would open its keyboard. */
export function rememberFocus(): () => void {
  const element = document.activeElement;
  return () => {
    if (!(element instanceof HTMLElement) || element.matches('input, textarea')) return;
    element.focus({ preventScroll: true });
  };
}
