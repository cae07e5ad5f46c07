import type { Page } from '@playwright/test';

/** The page on screen; those below it are out of reach. */
export const shown = (page: Page) => page.locator('app-pages > :not([inert])');

/** What a closed pane holds is out of reach, too. */
export const button = (page: Page, name: string | RegExp) =>
  shown(page).getByRole('button', { name, exact: true }).and(page.locator(':not([inert] *)'));

export const press = (page: Page, name: string | RegExp) => button(page, name).click();
