import type { Page } from '@playwright/test';
import { button, press, shown } from './support/screen';
import { signIn } from './support/sign-in';
import { expect, test } from './support/test';

const ROBOT = 'VL392127';

const card = (page: Page, serial: string) =>
  page.locator('robot-list-item').filter({ hasText: serial }).locator('.robot');
const panel = (page: Page) => shown(page).locator('commands');
const bar = (page: Page) => panel(page).getByRole('progressbar', { name: 'Command' });
const dialog = (page: Page) => page.getByRole('alertdialog').or(page.getByRole('dialog'));
const toast = (page: Page, text: string) => page.locator('app-toasts, toast-list').getByText(text);

async function command(page: Page, name: string): Promise<void> {
  await press(page, name);
  await page.getByRole('button', { name: 'Ok', exact: true }).click();
}
