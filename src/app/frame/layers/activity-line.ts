/*
 * Draws a line that starts as soon as `Loading` is set, but doesn't stop as soon as it is cleared.
 * `IsLoading` holds what was asked for and `IsRunning` what is drawn; `endSweep` brings the two
 * together at the end of a sweep. Where the device asks for less motion, the line goes at once.
 */
import { Component, Input } from '@angular/core';

/** A thin line that sweeps across the screen while something goes on in the background. */
@Component({
  selector: 'custom-activity-line-indicator',
  template: `
    @if (IsRunning) {
      <div
        class="line"
        [style.height.px]="Height"
        [style.opacity]="BackgroundAlpha"
        (animationiteration)="endSweep()"
      ></div>
    }
  `,
  styles: `
    :host {
      overflow: hidden;
      pointer-events: none;
    }

    .line {
      --travel: 200vw;

      width: var(--travel);
      /* Seen on toolbars, and on light pages. A blend mode would draw the whole page anew for each of its pictures. */
      background: linear-gradient(white 67%, black 67%);
      transform-origin: left;
      animation: sweep 750ms ease-in-out infinite;
    }

    @media (width >= 1000px) {
      .line {
        --travel: 100vw;
      }
    }

    /* Neither needs the page's own thread, which is busy just then. */
    @keyframes sweep {
      from {
        scale: 0 1;
        translate: -50px;
      }
      to {
        translate: var(--travel);
      }
    }
  `,
})
export class CustomActivityLineIndicatorComponent {
  @Input() Height = 3;
  @Input() BackgroundAlpha = 0.4;

  IsLoading = false;
  IsRunning = false;

  @Input() set Loading(loading: boolean) {
    this.IsLoading = !!loading;
    if (loading) this.IsRunning = true;
    // Asking makes the browser look at the whole page.
    else if (this.IsRunning && matchMedia('(prefers-reduced-motion: reduce)').matches)
      this.IsRunning = false;
  }

  /** Each sweep is finished. */
  protected endSweep(): void {
    // A sweep takes 750 ms: when loading ends after 1000 ms, the line goes at 1500. When loading
    // has begun again by then, it runs on without a break.
    this.IsRunning = this.IsLoading;
  }
}
