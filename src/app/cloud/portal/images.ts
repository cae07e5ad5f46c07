import { Injectable } from '@angular/core';
import { type Observable, of, takeUntil, tap, timeout } from 'rxjs';
import { BaseService } from '../http/base-service';
import { HttpBaseService } from '../http/http-base';

/** Pictures of the web portal, each downloaded once when it is listed. */
@Injectable({ providedIn: 'root' })
export class ImageService extends BaseService {
  /** The addresses whose pictures are kept. */
  readonly CacheUrls: string[] = [];
  private readonly kept = new Map<string, string>();

  getImage(address?: string | null): Observable<string | Blob> {
    if (!address) return of('assets/images/unknown.png');
    const picture = this.kept.get(address);
    if (picture) return of(picture);
    return this.http.get(address, { responseType: 'blob' }).pipe(
      timeout(10_000),
      takeUntil(HttpBaseService.cancelled),
      tap((blob) => {
        if (this.CacheUrls.includes(address)) this.kept.set(address, URL.createObjectURL(blob));
      }),
    );
  }
}
