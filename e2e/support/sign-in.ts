import type { Page } from '@playwright/test';

/** Fills in the login page that is on screen. The simulated accounts share one password. */
export async function fillIn(page: Page, email: string, password = 'robots'): Promise<void> {
  const login = page.locator('app-login:not([inert])');
  await login.locator('#InputLogin').fill(email);
  await login.locator('#InputPassword').fill(password);
  await login.getByRole('button', { name: /^(Login|Anmelden)$/ }).click();
}

export async function signIn(page: Page, email: string, password?: string): Promise<void> {
  await page.goto('/');
  await fillIn(page, email, password);
}
