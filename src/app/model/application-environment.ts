import { brand } from '@env/brand';
import { build } from '@env/build';
import { settings } from '@env/settings';
import { BrandContext, EnvironmentKind } from './enums/brands';

/** Set when the application is built; tools that run the model outside a build have none. */
declare const CLOUD_HOST: string | undefined;
declare const ROBOT_HOST: string | undefined;

/**
 * The address of the cloud without a slash at its end. An empty host means the origin of the page.
 * A production build sends nobody's session over an open line, except on the machine itself.
 */
export function cloudAddress(host: string, origin: string, production: boolean): string {
  if (!host) return origin;
  const { protocol, hostname } = new URL(host);
  const loopback = /^(localhost|127(\.\d+){3}|\[::1\])$/.test(hostname);
  if (production && protocol !== 'https:' && !(protocol === 'http:' && loopback)) {
    throw new Error(`CLOUD_HOST must be an https address in a production build, not "${host}".`);
  }
  return host.replace(/\/+$/, '');
}

/**
 * Where a robot answers that the phone stands beside. No browser reaches that address, so builds for the simulator
 * (ROBOT_HOST is "page") find their robot where the page comes from. Robots have numeric addresses alone.
 */
export function robotAddress(host: string, page: URL | Location | undefined, production: boolean) {
  if (host === 'page' && page) {
    const port = page.port || (page.protocol === 'https:' ? 443 : 80);
    const isHere = page.hostname === 'localhost';
    return { host: isHere ? '127.0.0.1' : page.hostname, port: Number(port) };
  }
  return { host: production ? '192.168.105.1' : '10.0.2.2', port: 1885 };
}

/** What is fixed when the application is built. */
export const ApplicationEnvironment = {
  Name: brand.name as string,
  Context: BrandContext[brand.context] as BrandContext,
  Environment: EnvironmentKind[brand.kind] as EnvironmentKind,
  Production: build.production,
  Logger: build.logger,
  Brandings: { Quelmar: 1, Tivaro: 2, Morvane: 3 },
  DataServiceUrl: '/mongo/api',
  DisplayTestMenu: false,
  DocumentationAddresses: settings.documentation,
  MapDefaultCenter: settings.mapCenter,
  MapsApiKey: settings.mapsKey,
  MapTiles: settings.mapTiles,
  HostApiUrl: cloudAddress(
    typeof CLOUD_HOST === 'string' ? CLOUD_HOST : '',
    globalThis.location?.origin ?? '',
    build.production,
  ),
  WebServiceUrl: '/api',
  RobotAddress: robotAddress(
    typeof ROBOT_HOST === 'string' ? ROBOT_HOST : '',
    globalThis.location,
    build.production,
  ),
  StripeKey: settings.paymentKey,
};

export type ApplicationEnvironment = typeof ApplicationEnvironment;
