import type { Page } from '@playwright/test';

/** The page on screen; those below it are out of reach. */
export const shown = (page: Page) => page.locator('app-pages > :not([inert])');

/** What a closed pane holds is out of reach, too. */
export const button = (page: Page, name: string | RegExp) =>
  shown(page).getByRole('button', { name, exact: true }).and(page.locator(':not([inert] *)'));

export const press = (page: Page, name: string | RegExp) => button(page, name).click();

/** What short messages say from now on, those included that have gone again: "hidden" would only mean "by now". */
export async function hearToasts(page: Page): Promise<() => Promise<string[]>> {
  const heard = await page.evaluateHandle(() => {
    const texts: string[] = [];
    new MutationObserver((changes) => {
      for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes])) {
        if (node instanceof HTMLElement && node.matches('.toast')) texts.push(node.innerText);
      }
    }).observe(document.querySelector('custom-toast')!, { childList: true, subtree: true });
    return texts;
  });
  return () => heard.jsonValue();
}

/** In the calendar that is open. */
export async function chooseToday(page: Page): Promise<void> {
  const today = new Date().toLocaleDateString('en-GB', { dateStyle: 'long' });
  const day = page.getByRole('gridcell', { name: today, exact: true });
  await day.click();
  await day.click();
  await page.getByRole('button', { name: 'Apply' }).click();
}
