import { type Observable, throwError } from 'rxjs';

/** Sends nothing for a record without the key that its address needs, and fails with the complaint. */
export function withKey<K, T>(
  key: K,
  complaint: string,
  request: (key: NonNullable<K>) => Observable<T>,
): Observable<T> {
  return key ? request(key) : throwError(() => complaint);
}
