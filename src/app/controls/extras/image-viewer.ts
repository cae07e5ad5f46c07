/*
 * Shows a picture when there is a path and animates it in two ways. A newly created img element
 * plays the CSS animation, while a changed path on an existing element runs a short scripted
 * pulse.
 */
import {
  Component,
  effect,
  type ElementRef,
  inject,
  input,
  untracked,
  viewChild,
} from '@angular/core';
import { Animations, pictureUrl } from '@app/platform';

/** A small picture that makes itself noticed when it comes and when it changes. */
@Component({
  selector: 'image-viewer',
  template: `
    @if (path()) {
      <img #image alt="" [src]="pictureUrl(path())" />
    }
  `,
  styles: `
    :host {
      display: grid;
      place-items: center;
    }

    img {
      width: 100px;
      height: 100px;
      object-fit: contain;
      border-radius: var(--radius);
      animation: enter 300ms ease;
    }

    @keyframes enter {
      from {
        opacity: 0;
        scale: 0.1;
      }

      60% {
        scale: 1.2;
      }
    }
  `,
})
export class ImageViewerComponent {
  readonly path = input('');

  protected readonly pictureUrl = pictureUrl;
  private readonly animations = inject(Animations);
  private readonly image = viewChild<ElementRef<HTMLElement>>('image');

  constructor() {
    effect(() => {
      this.path();
      // Untracked, so that the effect follows the path alone; otherwise the arrival of the element
      // would start the pulse on top of the CSS animation. Without an element there is nothing to
      // play.
      const image = untracked(this.image)?.nativeElement;
      if (image) void this.nudge(image);
    });
  }

  private async nudge(image: HTMLElement): Promise<void> {
    // The steps are awaited so that they follow one another: shrink and fade, overshoot, settle,
    // with 200 ms of durations in total.
    await this.animations.play(image, { opacity: 0.5, scale: 0.9 }, { duration: 20 });
    await this.animations.play(image, { opacity: 1, scale: 1.1 }, { duration: 30 });
    await this.animations.play(image, { scale: 1 }, { duration: 150 });
  }
}
