import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { text } from '@app/core';
import { TapDirective } from '@app/platform';
import { Recording } from './recording';
import { StandingPlace } from './standing';

/** The button that stores a point. The page is looked at when there is one, not when somebody begins to wait for it. */
@Component({
  selector: 'store-point',
  imports: [TapDirective],
  template: `
    <button
      type="button"
      quietly
      [attr.aria-label]="label"
      [disabled]="isSilent()"
      (appTap)="recording.onStoreCurrentPosition()"
    >
      @if (takesLonger()) {
        <div class="spinner"></div>
      } @else {
        <i class="fa fa-plus" aria-hidden="true"></i>
      }
    </button>
  `,
  styleUrl: './store-point.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StorePoint {
  /** Nobody knows where a silent robot stands. */
  readonly isSilent = input.required<boolean>();
  protected readonly label = text('robot.direct.link.discovery.store.point', 'Store this point');
  protected readonly takesLonger = inject(StandingPlace).takesLonger;
  protected readonly recording = inject(Recording);
}
