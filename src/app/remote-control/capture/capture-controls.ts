/*
 * Shows the tools and readings over the map while an area or path is captured. The getters derive
 * everything from the injected services each time the view is checked, so the component holds no
 * state of its own that could fall behind. A tap goes the other way: it runs the action of its
 * button, which calls `Capture` or `Finishing`, and the next check shows the result.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ApplicationContext, text } from '@app/core';
import { pictureUrl, TapDirective } from '@app/platform';
import { Capture } from './capture';
import { Finishing } from './finishing';
import { RobotPosition } from './position';
import { Recording } from './recording';

/**
 * The name also serves as the button's class and as the key by which the template tracks it, so it
 * must be unique within the list.
 */
interface Edit {
  name: string;
  icon: string;
  label: string;
  isEnabled: boolean;
  act: () => unknown;
}

/**
 * What lies on the map of a capture: where the robot is and how far that can be trusted, and what
 * changes the points.
 */
@Component({
  selector: 'capture-controls',
  imports: [TapDirective],
  template: `
    <div class="edits" role="toolbar">
      @for (edit of edits; track edit.name) {
        <button
          type="button"
          [class]="edit.name"
          [attr.aria-label]="edit.label"
          [disabled]="!edit.isEnabled"
          (appTap)="edit.act()"
        >
          <i class="fa" [class]="edit.icon" aria-hidden="true"></i>
        </button>
      }
    </div>
    <div role="status">
      @if (isWithoutGps) {
        <p class="gap">{{ gapText }}</p>
      }
    </div>
    <dl class="pose">
      @for (line of lines; track line.label) {
        <div [class.info-value-red]="line.isBad">
          <dt>{{ line.label }}</dt>
          <dd>
            {{ line.value }}
            @if (line.isBad) {
              <img alt="" [src]="alarm" />
            }
          </dd>
        </div>
      }
    </dl>
  `,
  styleUrl: './capture-controls.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CaptureControls {
  protected readonly alarm = pictureUrl('res://alarm_icon');
  private readonly capture = inject(Capture);
  private readonly recording = inject(Recording);
  private readonly position = inject(RobotPosition);
  private readonly finishing = inject(Finishing);
  /**
   * Asked once, when the component is created. It decides only whether the heading is shown.
   */
  private readonly isRD = inject(ApplicationContext).sessionInfo.hasRole('RD');

  /**
   * The status element around the message stays in the page while the message comes and goes, so
   * that screen readers can announce it.
   */
  protected get isWithoutGps(): boolean {
    return this.recording.isWithoutGps;
  }

  protected get gapText(): string {
    return text(
      'robot.direct.link.discovery.gap',
      'GPS too weak: no points are recorded. A straight line will close the gap.',
    );
  }

  protected get edits(): Edit[] {
    const { capture, finishing } = this;
    const { VerticesSize: size, isFinished, isPath } = capture;
    // Deleting needs at least one point, and once the capture is finished it is left to paths.
    // With 5 points, a finished path can still be deleted from, but any other finished capture
    // can't.
    const edits: Edit[] = [
      {
        name: 'remove',
        icon: 'fa-trash',
        label: text('global.messages.modal.buttons.delete', 'Delete'),
        isEnabled: size > 0 && (!isFinished || isPath),
        act: () => capture.onRemovePositions(),
      },
      {
        name: 'undo',
        icon: 'fa-undo',
        label: text('robot.direct.link.discovery.undo', 'Undo'),
        isEnabled: capture.CanUndo,
        act: () => capture.rebuildHistory('undo'),
      },
      {
        name: 'redo',
        icon: 'fa-repeat',
        label: text('robot.direct.link.discovery.redo', 'Redo'),
        isEnabled: capture.CanRedo,
        act: () => capture.rebuildHistory('redo'),
      },
    ];
    // Checking and saving exclude each other. Before the capture is finished, the check is
    // offered, and enabled from 3 points on. Afterwards saving takes its place, but only while
    // `CanSave` holds; otherwise just the first three buttons remain.
    if (!isFinished) {
      edits.push({
        name: 'validate',
        icon: 'fa-check',
        label: text('robot.direct.link.discovery.validate', 'Check by the robot'),
        isEnabled: size > 2,
        act: () => finishing.onValidateElement(),
      });
    } else if (capture.CanSave) {
      edits.push({
        name: 'save',
        icon: 'fa-floppy-o',
        label: text('global.messages.modal.buttons.save', 'Save'),
        isEnabled: true,
        act: () => finishing.onSaveCoordinates(),
      });
    }
    return edits;
  }

  /** What isn't known yet has no line. */
  protected get lines() {
    // A line is dropped when its value is null, so 0 points give no line. The quality is passed on
    // unchanged and would be shown even as 0. Only that line sets `isBad`, so only it can turn red
    // and carry the alarm picture. A heading of 87.6 reads 88° for the role asked for above, and
    // is left out for everybody else.
    const { VerticesSize } = this.capture;
    const { PoseLat, PoseLng, PoseHeading, PoseTrust, PoseTrustIsValid } = this.position;
    const label = (name: string, english: string) => text(`robot.direct.link.${name}`, english);
    return [
      { label: label('map.vertices.length', 'Nr. Points'), value: VerticesSize || null },
      { label: label('position.lat', 'Lat'), value: PoseLat || null },
      { label: label('position.lng', 'Lon'), value: PoseLng || null },
      {
        label: label('position.heading', 'Heading'),
        value: this.isRD && PoseHeading ? `${Math.round(PoseHeading)}°` : null,
      },
      {
        label: label('position.gps.quality', 'GPS Quality'),
        value: PoseTrust,
        isBad: !PoseTrustIsValid,
      },
    ].filter(({ value }) => value !== null);
  }
}
