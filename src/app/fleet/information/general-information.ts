/*
 * Shows a robot's master data together with its warranty date and the path of entities it belongs
 * to. The parent hands in the record, and setting it starts two separate reads that fill
 * WarrantyDate and EntityTree when they answer. Either may fail without harm to the other or to
 * the rows from the record, because `read` turns an error into null. The activation code and the
 * warranty date appear only with the claim for them.
 */
import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { catchError, type Observable, of } from 'rxjs';
import { RobotsService, WarrantyService } from '@app/cloud';
import { ApplicationContext, Logger, text, zonedDate } from '@app/core';
import { ClaimKeys } from '@app/model';
import type { RobotRecord, WarrantyRecord } from './records';

/** Who the robot is, and whose. */
@Component({
  selector: 'general-information',
  template: `
    @if (record) {
      <header>
        <h2>{{ text('robot.information.label.general') }}</h2>
      </header>
      <dl>
        @for (row of rows; track row.label) {
          <div>
            <dt>{{ text('management.details.robot.labels.' + row.label) }}</dt>
            <dd>{{ row.value }}</dd>
          </div>
        }
        <div class="wide">
          <dt>{{ text('management.details.robot.labels.fullEntityPath') }}</dt>
          <dd class="path">
            @for (entity of EntityTree; track $index) {
              @if ($index) {
                <i class="fa fa-chevron-right" aria-hidden="true"></i>
              }
              <span>{{ entity.Name || '?' }}</span>
            }
          </dd>
        </div>
      </dl>
    }
  `,
  styleUrl: './block.scss',
  styles: `
    .path {
      display: flex;
      flex-wrap: wrap;
      gap: 0 var(--space-2);
      align-items: center;

      > .fa {
        font-size: var(--text-s);
        color: var(--text-soft);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GeneralInformationComponent {
  EntityTree: { Name?: string }[] = [];
  WarrantyDate = '';

  protected readonly text = text;
  protected record: RobotRecord | null = null;
  private readonly context = inject(ApplicationContext);
  private readonly logger = inject(Logger);
  private readonly robots = inject(RobotsService);
  private readonly warranties = inject(WarrantyService);
  /**
   * Needs `context`, so it has to stay below that field. The fallback serves a session without a
   * format of its own.
   */
  private readonly DateFormat = this.context.sessionInfo.DateFormat || 'DD/MM/YYYY';
  /**
   * Read once when the block is created; a claim that changes later has no effect on this
   * instance.
   */
  private readonly isPrivileged = this.context.verifyClaim(ClaimKeys.CanSeeActivationCode);

  /**
   * A null record hides the whole block, and one without a serial number shows its rows but starts
   * no reads.
   */
  @Input() set Robot(robot: RobotRecord | null) {
    this.record = robot;
    if (!robot?.SerialNumber) return;
    this.GetWarrantyDateFormatted(robot.SerialNumber);
    this.GetEntityTree(robot.SerialNumber);
  }

  protected get rows(): { label: string; value?: string | null }[] {
    // The record is surely there, as the template reads the rows only inside its check for it.
    const { SerialNumber, Dealer, ActivationCode, Name, StationId } = this.record!;
    const { isPrivileged } = this;
    // The order here is the order on screen. Without the claim there are four rows, with it six.
    // The label also serves as the tail of the translation key and as the key by which rows are
    // tracked, so it must be unique.
    return [
      { label: 'serial', value: SerialNumber },
      { label: 'dealer', value: Dealer },
      ...(isPrivileged ? [{ label: 'activationCode', value: ActivationCode }] : []),
      { label: 'name', value: Name },
      ...(isPrivileged ? [{ label: 'warrantyDate', value: this.WarrantyDate || '-' }] : []),
      { label: 'stationId', value: StationId || '-' },
    ];
  }

  private GetWarrantyDateFormatted(serial: string): void {
    this.read(this.warranties.GetWarranty<WarrantyRecord | null>(serial)).subscribe((warranty) => {
      // The entered date wins over the computed one. With neither, or after a failed read, the
      // text is empty and the row shows '-'.
      const date = warranty?.InstallationDate || warranty?.ComputedInstallationDate;
      this.WarrantyDate = date ? zonedDate(date, this.DateFormat) : '';
    });
  }

  private GetEntityTree(serial: string): void {
    this.read(this.robots.GetEntityTree<{ Name?: string }[]>(serial)).subscribe((entities) => {
      // Null after a failure, or a record in place of a list, gives an empty path; the template's
      // loop needs something it can walk through.
      this.EntityTree = Array.isArray(entities) ? entities : [];
    });
  }

  /** The rest of the block does without it. */
  private read<T>(answer: Observable<T>): Observable<T | null> {
    return answer.pipe(
      catchError((error: object) => {
        // Logged only, with no message to the user, since the other rows are still of use.
        this.logger.error(error, 'GeneralInformationComponent');
        return of(null);
      }),
    );
  }
}
