import { ApplicationEnvironment } from '@app/model';

/** Requests to anywhere else, such as the application's own files, are none of the interceptors' business. */
export function isCloud(url: string): boolean {
  const { HostApiUrl, WebServiceUrl } = ApplicationEnvironment;
  return [`${HostApiUrl}${WebServiceUrl}/`, `${HostApiUrl}/signalr/`].some((address) =>
    url.startsWith(address),
  );
}
