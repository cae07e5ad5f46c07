/*
 * Measures the browser's work for opening a robot's configuration and then the frames of scrolling
 * through it. The large document goes to the cloud as its answer before anybody signs in, so the
 * page fetches it by its usual way. A first opening at full speed gets the loading out of the way,
 * and only then is the processor slowed. The scrolling needs the screen that the measured tap has
 * left open.
 */
import type { Page } from '@playwright/test';
import { largeDocument, parameterDescriptors } from '../../fixtures/configuration';
import { type Benchmark, milliseconds } from '../benchmark';
import { MeasuredPage, SLOWER, usualFrame } from '../browser-work';

const ROBOT = 'VL204518';

/** 6,000 pixels in a second. */
const scrollToTheEnd = (page: Page) =>
  page.evaluate(`new Promise((done) => {
    const list = document.querySelector('configurator-screen .scroller');
    requestAnimationFrame(function move() {
      const before = list.scrollTop;
      list.scrollTop += 100;
      if (list.scrollTop > before) requestAnimationFrame(move);
      else done();
    });
  })`);

/** Each of its 200 areas and zones has a box of its own. */
function siteWithoutNeighbours() {
  const document = largeDocument();
  const user = document.NavigationProfileInstance.UserParameters;
  const [field] = user.Fields;
  // Every parcel gets a copy of the first field that names this parcel alone: parcel 12 becomes
  // field 12 with ParcelsId [12]. The copies are shallow and share their nested values, which does
  // no harm here, as the document is only turned into text.
  user.Fields = user.Parcels.map(({ ParcelId }) => ({
    ...field,
    FieldId: ParcelId,
    ParcelsId: [ParcelId],
  }));
  return document;
}

export default {
  title: `configuration with 200 areas, processor slowed ${SLOWER} times`,
  async run() {
    const phone = await MeasuredPage.open();
    const { page, cloud } = phone;
    const answer = {
      IsError: false,
      IsInProgress: false,
      Data: siteWithoutNeighbours(),
      Descriptors: parameterDescriptors,
      ConfigDateTime: new Date().toISOString(),
      ConfigValidated: true,
    };
    await fetch(`${cloud.url}/_switch`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ match: `GetConfig/${ROBOT}`, body: answer }),
    });
    await phone.signIn('owner@example.com');
    const button = page.locator('commands').getByRole('button', { name: 'Parameters' });
    const box = page.locator('configurator-boxes .place').nth(5);
    // The first time it also loads the script.
    await button.click();
    await box.waitFor();
    await page.locator('robot-configuration').getByRole('button', { name: 'Back' }).click();
    await page.locator('robot-configuration').waitFor({ state: 'detached' });
    // It comes sliding.
    await page.waitForTimeout(2000);

    // The place is taken once, after the screen has gone, and used for the tap later. The button
    // has to be visible, since there is no box otherwise.
    const { x, y, width, height } = (await button.boundingBox())!;
    // As a person does: looking for elements would be work for the page, too.
    const open = async () => {
      await page.touchscreen.tap(x + width / 2, y + height / 2);
      // This wait lies inside the measured part and leaves the screen time to finish. The goal of
      // 400 ms is for the work within it, not for the time that passes.
      await page.waitForTimeout(4000);
    };
    await phone.slow();
    const opening = await phone.work(open);
    // Makes sure, outside the measurement, that the tap did open the screen before it is scrolled.
    await box.waitFor();
    const frames = await phone.frames(() => scrollToTheEnd(page));
    await phone.close();
    return [
      { what: 'work to open it', value: milliseconds(opening), goal: '400 ms' },
      {
        what: 'a frame of scrolling from top to bottom, median',
        value: milliseconds(usualFrame(frames)),
        goal: '8 ms',
      },
      // What is made on the way belongs to it.
      { what: 'its worst frame', value: milliseconds(Math.max(...frames)), goal: '50 ms' },
    ];
  },
} satisfies Benchmark;
