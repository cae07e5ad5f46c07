/*
 * Shows the software of a robot and lets the user choose another target version. ShowEditPopup
 * leads the way: it reads an outdated record again, loads the list of versions if it has none yet,
 * opens the picker and hands a changed choice to Save. Save writes it, sets it in the record and
 * then reads the record anew. New records pass through hold, which also emits them to the parent.
 * A busy flag spans the whole run, so a second tap meanwhile does nothing.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  inject,
  Input,
  Output,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { RobotsService, VersionsService } from '@app/cloud';
import { DateTimeComponent, ModalOpener } from '@app/controls';
import { ApplicationContext, Logger, NetworkDown, text, ToastsService, Writes } from '@app/core';
import { ClaimKeys } from '@app/model';
import { PageLife, TapDirective } from '@app/platform';
import type { VersionRecord } from './records';
import { targetVersion, versionChoices } from './target-version';

/** What runs on the robot, and what is to run there. */
@Component({
  selector: 'software-information',
  imports: [DateTimeComponent, TapDirective],
  templateUrl: './software-information.html',
  styleUrl: './block.scss',
  styles: `
    .fa-check {
      color: var(--success);
    }

    .fa-times {
      color: var(--error);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SoftwareInformationComponent {
  @Input() VersionInfo: VersionRecord | null = null;
  /** The page shows this block anew, with its own record, when it could not be read again. */
  @Output() readonly VersionInfoChange = new EventEmitter<VersionRecord>();
  @Input() IsRobotGetBetaSw = false;

  protected readonly text = text;
  private readonly context = inject(ApplicationContext);
  private readonly opener = inject(ModalOpener);
  private readonly robots = inject(RobotsService);
  private readonly versions = inject(VersionsService);
  private readonly writes = inject(Writes);
  private readonly toasts = inject(ToastsService);
  private readonly logger = inject(Logger);
  /**
   * Null where no PageLife is provided; the check before the picker then lets it open.
   */
  private readonly page = inject(PageLife, { optional: true });
  protected readonly IsSoftwareModifyButtonVisible = this.context.verifyClaim(
    ClaimKeys.CanModifyRobotVersion,
  );
  protected readonly IsSensibleInfoVisible = this.context.verifyClaim(
    ClaimKeys.CanSeeSoftwareVersionInformation,
  );
  /**
   * Kept for the life of the component once loaded. An empty list counts as not loaded and is
   * asked for again.
   */
  private names: string[] = [];
  protected isBusy = false;

  /**
   * After a save of unknown outcome neither the old nor the new version is certain, hence the
   * question mark. Otherwise an empty version becomes '-', and the filter drops an empty remark so
   * that no space trails.
   */
  protected get target(): string {
    const info = this.VersionInfo ?? {};
    if (info.isOutdated) return '?';
    const { version, remark } = targetVersion(info);
    return [version || '-', remark].filter(Boolean).join(' ');
  }

  /** The choice is saved at once. */
  async ShowEditPopup(): Promise<void> {
    const serial = this.VersionInfo?.Robot?.SerialNumber;
    if (!serial || this.isBusy) return;
    // Set before the first await, or a second tap could slip in. The finally block resets it after
    // the early returns too.
    this.isBusy = true;
    try {
      // An outdated record may name the wrong version, and the picker would mark that one as
      // current. If the read fails, the catch below reports it and no picker opens.
      if (this.VersionInfo?.isOutdated) await this.read(serial);
      const current = this.VersionInfo?.ExpectedVersion?.Name;
      if (!current) return;
      // Without the list, whatever is tapped would be a change that nobody wanted.
      if (!this.names.length) this.names = await this.GetAllVersions();
      // Who has gone on to another robot would choose for this one.
      if (this.page?.shown === false) return;
      const choices = versionChoices(this.names, current);
      const expected = text('robotVersionInfo.labels.expectedVersion', 'Expected Version');
      const index = await this.opener.openListPicker({
        title: text('robotVersionInfo.headers.edit', 'Edit Robot Version'),
        belowTitle: `${serial} · ${expected}`,
        items: choices.map(({ label }) => label),
        index: choices.findIndex(({ version }) => version === current),
      });
      // Null has to be told apart from 0, which is the first entry and a real choice.
      const choice = index === null ? null : choices[index];
      // Choosing the current version again sends nothing. The group has the version null, which
      // differs from the non-empty current name, so that choice is saved.
      if (choice && choice.version !== current) await this.Save(serial, choice.version);
    } catch (error) {
      this.logger.error(error as object, 'SoftwareInformationComponent');
      this.toasts.Failure(error);
    } finally {
      this.isBusy = false;
    }
  }

  /**
   * An answer that is not an array is thrown as a lost connection. The names then stay empty, and
   * the next tap asks again.
   */
  private async GetAllVersions(): Promise<string[]> {
    const all = await firstValueFrom(this.versions.GetVersions());
    if (!Array.isArray(all)) throw new NetworkDown();
    return all.map(({ Name }) => Name);
  }

  private async Save(serial: string, version: string | null): Promise<void> {
    // Reads the record anew and compares it with the version asked for. A missing ExpectedVersion
    // counts as null, so it matches the choice of the group. The record read is held as well,
    // whatever the comparison gives.
    const isTarget = async () => {
      await this.read(serial);
      return (this.VersionInfo?.ExpectedVersion?.Name ?? null) === version;
    };
    const saved = await this.writes.send(this.robots.UpdateRobotVersion(serial, version), {
      find: isTarget,
    });
    // The old values stay, but the mark makes target show '?' and the next ShowEditPopup read
    // first.
    if (saved.is === 'unknown') this.hold({ ...this.VersionInfo, isOutdated: true });
    if (saved.is !== 'done') return;
    this.toasts.SuccessTranslated(
      'robot.soft.version.update.successful',
      null,
      'Robot version updated!',
    );
    // In force from now on, also when the rest can't be read.
    const ExpectedVersion = version === null ? null : { Name: version };
    this.hold({ ...this.VersionInfo, ExpectedVersion });
    // Has a catch of its own: in that of ShowEditPopup, a failed read would be shown as a failure
    // although the save has worked.
    try {
      await this.read(serial);
    } catch (error) {
      this.logger.error(error as object, 'SoftwareInformationComponent GetVersionInfo');
    }
  }

  private async read(serial: string): Promise<void> {
    const info = await firstValueFrom(this.robots.GetVersionInfo<VersionRecord>(serial));
    // Thrown before hold, so an answer without a robot leaves the previous record in place.
    if (!info?.Robot) throw new NetworkDown();
    this.hold(info);
  }

  private hold(info: VersionRecord): void {
    this.VersionInfo = info;
    this.VersionInfoChange.emit(info);
  }
}
