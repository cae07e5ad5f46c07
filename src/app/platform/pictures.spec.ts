/*
 * Checks which address `pictureUrl` makes from file names and resource names, and that anything
 * else gives the neutral picture.
 */
import { pictureUrl } from './pictures';

describe('pictureUrl', () => {
  // 'fra' alone gets the flag folder; with folders before it, the path is kept. The logo rows
  // depend on `brand.context`, which replaces `logo_branding`.
  it.each([
    ['~/assets/images/action_work.png', 'assets/images/action_work.svg'],
    ['assets/images/robots/qlm-vl-350.png', 'assets/images/robots/qlm-vl-350.svg'],
    [
      '/assets/images/countries/flags/square/fra.png',
      'assets/images/countries/flags/square/fra.svg',
    ],
    ['~/assets/images/fra.png', 'assets/images/countries/flags/square/fra.svg'],
    ['res://ic_menu_white', 'assets/images/icons/ic_menu_white.svg'],
    ['alarm_icon', 'assets/images/icons/alarm_icon.svg'],
    ['res://logo_branding', 'assets/images/brands/quelmar.svg'],
    ['res://logo_branding_white', 'assets/images/brands/quelmar_white.svg'],
  ])('finds %s', (path, url) => expect(pictureUrl(path)).toBe(url));

  // Neither pattern allows a colon, or a dot before the ending, so '..' matches nothing.
  it.each([
    null,
    undefined,
    '',
    'https://example.com/robot.png',
    '~/assets/images/../../secret.png',
  ])('gives a neutral picture for %s', (path) =>
    expect(pictureUrl(path)).toBe('assets/images/unknown.svg'),
  );
});
