import { Observable } from 'rxjs';

/** Whether a finger gets to the element: everything below a dialog, a modal or the busy sign is inert. */
export const isInReach = (element: Element): boolean => !element.closest('[inert]');

/** Tells each time when something has been laid above the element, before anything else happens. */
export function coverings(element: Element): Observable<void> {
  return new Observable((subscriber) => {
    let wasInReach = isInReach(element);
    const observer = new MutationObserver(() => {
      const isNow = isInReach(element);
      if (wasInReach && !isNow) subscriber.next();
      wasInReach = isNow;
    });
    observer.observe(document.body, { attributeFilter: ['inert'], subtree: true });
    return () => observer.disconnect();
  });
}
