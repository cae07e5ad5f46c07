/*
 * Shows the status chips, an image that can change its path, a name with an address, and the
 * memory usage. The chips are fed from the enum itself, so a new status appears without a change
 * here.
 */
import { Component } from '@angular/core';
import { RobotStatus } from '@app/model';
import { ImageViewerComponent } from '../extras/image-viewer';
import { MemoryUsageComponent } from '../extras/memory-usage';
import { NameEmailComponent } from '../extras/name-email';
import { StatusChipsComponent } from '../status/status-chips';
import { Sample } from './sample';

/**
 * The second sample separates two cases: a status object whose Status is null, and no status at
 * all.
 */
@Component({
  selector: 'app-status-section',
  imports: [
    ImageViewerComponent,
    MemoryUsageComponent,
    NameEmailComponent,
    Sample,
    StatusChipsComponent,
  ],
  template: `
    <app-sample caption="Status of a robot" id="chips">
      <div class="line">
        @for (status of all; track status.Status) {
          <status-chips [status]="status" />
        }
      </div>
    </app-sample>
    <app-sample caption="On a tablet, unknown, not there yet">
      <div class="line">
        <status-chips [status]="all[1]" [isTablet]="true" />
        <status-chips [status]="{ Status: null }" />
        <status-chips />
      </div>
    </app-sample>
    <app-sample caption="A picture that comes and changes">
      <image-viewer [path]="flags[flag]" />
      <button type="button" class="button button--quiet" (click)="flag = 1 - flag">Change</button>
    </app-sample>
    <app-sample caption="Name or address; memory">
      <name-email name="Anna Berg" email="anna.berg@example.com" />
      <memory-usage />
    </app-sample>
  `,
  styles: '.line { display: flex; flex-wrap: wrap; gap: var(--space-2); }',
})
export class StatusSection {
  /**
   * Built once, so the chips keep the same objects. The tablet sample takes the entry at index 1,
   * so the enum needs at least two values.
   */
  readonly all = Object.values(RobotStatus).map((Status) => ({ Status, IsOnline: true }));
  readonly flags = ['ger', 'fra'].map(
    (code) => `~/assets/images/countries/flags/square/${code}.png`,
  );
  /**
   * Index into flags, switched by 1 - flag between 0 and 1, which fits exactly two paths. A plain
   * field is enough, as the click in the template makes Angular check the view.
   */
  flag = 0;
}
