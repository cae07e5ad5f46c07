/** Presses that an element follows as a drag (a slider in a row): the elements around it take them for no gesture. */
const drags = new WeakMap<Event, Element>();

export function claimDrag(press: Event, element: Element): void {
  if (!drags.has(press)) drags.set(press, element);
}

export function isForeignDrag(press: Event, element: Element): boolean {
  return (drags.get(press) ?? element) !== element;
}
