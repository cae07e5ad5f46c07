import { inject, Injectable, NgZone } from '@angular/core';
import { Observable } from 'rxjs';

export interface Size {
  width: number;
  height: number;
}

/** Tells how large elements are. Tests replace it, since nothing is laid out there. */
@Injectable({ providedIn: 'root' })
export class MeasuredSize {
  private readonly zone = inject(NgZone);

  /** The size once the element is laid out, and again after each change. */
  of(element: Element): Observable<Size> {
    return new Observable((subscriber) => {
      let frame = 0;
      const observer = new ResizeObserver((entries) => {
        const [{ inlineSize: width, blockSize: height }] =
          entries[entries.length - 1].borderBoxSize;
        cancelAnimationFrame(frame);
        // One frame later: whoever resizes something in answer would otherwise start a loop of observations.
        frame = requestAnimationFrame(() => {
          if (width > 0 && height > 0) this.zone.run(() => subscriber.next({ width, height }));
        });
      });
      observer.observe(element);
      return () => {
        observer.disconnect();
        cancelAnimationFrame(frame);
      };
    });
  }
}
