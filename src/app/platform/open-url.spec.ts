/*
 * Checks which kinds of address openUrl lets through, and that refused ones never reach the
 * browser.
 */
import { openUrl } from './open-url';

it.each([
  ['https://example.com/a?b', true],
  ['http://10.8.0.3:82', true],
  ['mailto:help@example.com', true],
  ['tel:+3221234567', true],
  ['javascript:alert(1)', false],
  ['file:///etc/passwd', false],
  ['data:text/html,x', false],
  ['/fleet', false],
  ['', false],
])('openUrl(%s) is %s', (url, opened) => {
  // An object instead of null, which would count as refused.
  const open = vi.spyOn(window, 'open').mockReturnValue({} as Window);
  expect(openUrl(url)).toBe(opened);
  expect(open).toHaveBeenCalledTimes(opened ? 1 : 0);
  open.mockRestore();
});
