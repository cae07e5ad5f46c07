/*
 * Edits a PIN and a Wi-Fi password, sends the configuration and then searches for both wherever
 * they could have been left behind. The same steps run after a cloud sign-in and after connecting
 * on site. The search covers browser storage, the console, the text on the screen and, in the
 * cloud, the session log of the application.
 */
import type { Page } from '@playwright/test';
import { leaveTheInternet, visit } from './support/on-site';
import { press, shown } from './support/screen';
import { fillIn } from './support/sign-in';
import type { Simulator } from './support/simulator';
import { expect, test } from './support/test';

const PIN = '7391';
const PASSWORD = 'Igel & Maulwurf';

/** Whatever the browser keeps of the application. */
const kept = (page: Page): Promise<string> =>
  page.evaluate(async () => {
    // Turns the events of an IndexedDB request into a promise.
    const answer = <Value>(request: IDBRequest<Value>) =>
      new Promise<Value>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error!);
      });
    const found: unknown[] = [{ ...localStorage }, { ...sessionStorage }];
    for (const { name } of await indexedDB.databases()) {
      const database = await answer(indexedDB.open(name!));
      for (const table of database.objectStoreNames) {
        const entries = database.transaction(table).objectStore(table);
        // Both requests share one transaction, which stays open only while requests follow each
        // other directly. Awaiting anything else between them would end it.
        found.push(name, await answer(entries.getAllKeys()), await answer(entries.getAll()));
      }
      database.close();
    }
    return JSON.stringify(found);
  });

async function inCloud(page: Page): Promise<void> {
  await page.goto('/robot-configuration/TEVL5452');
  await fillIn(page, 'staff@example.com');
}

async function onSite(page: Page, simulator: Simulator): Promise<void> {
  await leaveTheInternet(page, simulator);
  await visit(page);
  await press(page, /connect to robot/i);
  await press(page, 'Configuration');
}

for (const [where, reach] of Object.entries({ 'in the cloud': inCloud, 'on site': onSite })) {
  test(`a PIN and a password edited ${where} are written down nowhere`, async ({
    page,
    simulator,
  }) => {
    test.slow();
    const lines: string[] = [];
    // Listens before the first page is opened, so that lines written while loading are searched
    // too.
    page.on('console', (line) => lines.push(line.text()));
    await reach(page, simulator);
    const editor = page.getByRole('dialog');
    // Fills one field in the dialog of an element, checks that it stays masked and waits until the
    // dialog is gone, as the next press needs the page behind it.
    const edit = async (element: string, field: string, value: string) => {
      await press(page, element);
      const secret = editor.getByLabel(field, { exact: true });
      await secret.fill(value);
      await expect(secret).toHaveAttribute('type', 'password');
      await editor.getByRole('button', { name: 'Close', exact: true }).click();
      await expect(editor).toHaveCount(0);
    };
    await edit('Settings of the robot', 'PIN code', PIN);
    await edit('Settings of RTK base', 'Wi-Fi password of the RTK base', PASSWORD);
    await shown(page).getByLabel('Robot Name').fill('Polo field');
    await press(page, 'Send to the robot');
    await expect(page.locator('custom-toast').getByText(/success/)).toBeVisible({
      timeout: 15_000,
    });

    if (where === 'in the cloud') {
      await press(page, 'Menu');
      // A long press on the picture in the menu opens the log, which then joins the console lines.
      await shown(page).locator('nav.left header img').click({ delay: 700 });
      const log = page.locator('custom-logger');
      await expect(log).toContainText('Session Log');
      lines.push(await log.innerText());
    }
    const stored = await kept(page);
    // Guards the checks below: if the storage had not been read, they would pass on next to
    // nothing.
    expect(stored.length).toBeGreaterThan(1000);
    const read = [stored, ...lines, await shown(page).innerText()].join('\n');
    // A plain search is enough, since neither value has a character that JSON would escape.
    expect(read).not.toContain(PIN);
    expect(read).not.toContain(PASSWORD);
  });
}
