/*
 * Pins how the cloud's address is chosen: an empty host yields the page's origin, and one trailing
 * slash is cut.
 */
import { cloudAddress } from './application-environment';

describe('cloudAddress', () => {
  it.each([
    ['', 'http://192.168.1.20:4200'],
    ['https://cloud.example.com/', 'https://cloud.example.com'],
    ['http://localhost:4200', 'http://localhost:4200'],
    ['http://127.0.0.1:4200', 'http://127.0.0.1:4200'],
  ])('takes "%s" in production as %s', (host, address) => {
    expect(cloudAddress(host, 'http://192.168.1.20:4200', true)).toBe(address);
  });

  it.each(['http://cloud.example.com', 'http://localhost.example.com', 'ftp://localhost'])(
    'refuses %s in production only',
    (host) => {
      expect(() => cloudAddress(host, '', true)).toThrow('must be an https address');
      expect(cloudAddress(host, '', false)).toBe(host);
    },
  );
});
