import { ApplicationEnvironment } from '@app/model';

/** Requests to anywhere else, such as the application's own files, are none of the interceptors' business. */
export function isCloud(url: string): boolean {
  return url.startsWith(`${ApplicationEnvironment.HostApiUrl}/`);
}
