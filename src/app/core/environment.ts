import { brand } from '@env/brand';
import { build } from '@env/build';
import { BrandContext, EnvironmentKind } from '@app/model';

declare const CLOUD_HOST: string;

/** What the build has fixed. */
export const ApplicationEnvironment = {
  Name: brand.name as string,
  Context: BrandContext[brand.context],
  Environment: EnvironmentKind[brand.kind],
  Production: build.production,
  Logger: build.logger,
  Brandings: { Quelmar: 1, Tivaro: 2, Morvane: 3 },
  DataServiceUrl: '/mongo/api',
  DisplayTestMenu: false,
  DocumentationAddresses: { Technician: '', Other: '' },
  MapDefaultCenter: { Lat: 50.6683, Lon: 4.6118 },
  MapsApiKey: '',
  HostApiUrl: CLOUD_HOST || globalThis.location?.origin || '',
  WebServiceUrl: '/api',
  StripeKey: '',
};

export type ApplicationEnvironment = typeof ApplicationEnvironment;
