const SEPARATOR = ' – ';
const applicationName = () => document.title.split(SEPARATOR).at(-1)!;

/** Until its toolbar names the page that comes on screen, only the application has a name. */
export function forgetPageName(): void {
  document.title = applicationName();
}

/**
 * Names a page after its toolbar: for the browser's tab, and for who only hears where the focus has gone. Of several
 * toolbars the first one within reach counts.
 */
export function namePage(toolbar: Element, name: string): void {
  const page = toolbar.closest('.ion-page');
  const title = name + SEPARATOR + applicationName();
  if (!page || !name || (page.ariaLabel === name && document.title === title)) return;
  if (page.querySelector('app-toolbar:not([inert] *)') !== toolbar) return;
  page.ariaLabel = name;
  document.title = title;
}
