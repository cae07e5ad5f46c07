/*
 * Feeds one report full of personal data through the filter and checks that the technical part
 * survives.
 */
import { withoutPersonalData } from './personal-data';

it('takes everything out of a report that tells whose application has failed', () => {
  // Used as message and as exception value, hence the two matches below. 4711 and abc fit none of
  // the filter's own three patterns, so `maskSecrets` has to catch them.
  const value =
    'Http failure for /api/Robot/Find/VL000102/4711: {"Email":"anna@example.com","Token":"abc"} of 0b9f5d0e-6c1c-4f7c-8a39-0d4f0c7a1b22';
  const report = withoutPersonalData({
    type: undefined,
    message: value,
    request: { url: 'https://cloud/robot/VL000102' },
    user: { email: 'anna@example.com' },
    extra: { Login: 'anna@example.com' },
    contexts: { device: { name: "anna's phone", model: 'Pixel' } },
    exception: { values: [{ type: 'Error', value, stacktrace: { frames: [{ lineno: 7 }] } }] },
  });
  expect(report.exception?.values?.[0].stacktrace).toEqual({ frames: [{ lineno: 7 }] });
  const text = JSON.stringify(report);
  expect(text.match(/Http failure for \/api\/Robot\/Find\//g)).toHaveLength(2);
  expect(text).toContain('Pixel');
  expect(text).not.toMatch(/anna|VL000102|4711|abc|0b9f5d0e/);
});
