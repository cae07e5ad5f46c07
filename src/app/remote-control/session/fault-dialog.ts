/*
 * Shows the faults held by the session as a modal alert dialog and hands the user's choice to the
 * parent. Names, state and the long-collision flag are read from the injected session, so the
 * dialog keeps no copy of them. An answer button just emits through Dismiss; hiding the dialog and
 * moving the robot are left to whoever listens. The toolbar's icon is the exception: it calls the
 * session directly to ask for remote control again.
 */
import { ChangeDetectionStrategy, Component, EventEmitter, inject, Output } from '@angular/core';
import { FocusDirective } from '@app/controls';
import { AppToolbarComponent } from '@app/frame';
import { text } from '@app/core';
import { MqttPayload, ToolbarIcon } from '@app/model';
import { TapDirective } from '@app/platform';
import { RemoteControlSession } from './remote-control-session';

/**
 * 'fault' is the plain Ok and is offered for every fault; the two directions appear only while the
 * session reports a long collision.
 */
export type FaultAnswer = 'fault' | 'backward' | 'forward';

/** What has stopped the robot. It stays until the robot is ready again. */
@Component({
  selector: 'remote-fault-dialog',
  imports: [AppToolbarComponent, FocusDirective, TapDirective],
  template: `
    <div
      focus
      tabindex="-1"
      class="box"
      role="alertdialog"
      aria-modal="true"
      [attr.aria-label]="title()"
    >
      <app-toolbar
        id="ControlFaultDialogToolbar"
        [isLocal]="true"
        [PageTitle]="title()"
        [currentActionIcons]="icons"
        (ActionIconEvent)="session.setMqttSubscriptions()"
      />
      <div class="faults">
        <p>{{ introduction() }}</p>
        @for (name of session.ControlFaultMessages; track $index) {
          <strong>{{ name }}</strong>
        }
      </div>
      <div class="answers">
        @if (session.ControlFaultLongCollision) {
          <button
            type="button"
            class="button"
            [disabled]="!isReady"
            (appTap)="Dismiss.emit('backward')"
          >
            {{ backward() }}
          </button>
          <button
            type="button"
            class="button"
            [disabled]="!isReady"
            (appTap)="Dismiss.emit('forward')"
          >
            {{ forward() }}
          </button>
        }
        <button
          type="button"
          class="button ok"
          [disabled]="!isReady"
          (appTap)="Dismiss.emit('fault')"
        >
          {{ ok() }}
        </button>
      </div>
    </div>
  `,
  styleUrls: ['../dialog.scss', './fault-dialog.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FaultDialog {
  @Output() readonly Dismiss = new EventEmitter<FaultAnswer>();

  protected readonly session = inject(RemoteControlSession);

  /**
   * Holds back the answers in every state but ready, because an answer to a long collision sets
   * the robot moving.
   */
  protected get isReady(): boolean {
    return this.session.CurrentControlState === MqttPayload.READY;
  }

  /** A robot that has given up remote control has to be asked for it again: its buttons wait for "ready". */
  protected get icons(): ToolbarIcon[] {
    const { CurrentControlState: state } = this.session;
    const hasStopped = state === MqttPayload.STOPPED || state === MqttPayload.WAIT;
    return hasStopped ? refresh : [];
  }

  protected title = () => text('robot.direct.link.control.fault.title', 'Fault Message');
  protected introduction = () =>
    text(
      'robot.direct.link.control.fault.content',
      'Your robot has encountered an issue with the following:',
    );
  protected backward = () =>
    text('robot.direct.link.control.fault.auto.backward.btn', 'Go Backward');
  protected forward = () => text('robot.direct.link.control.fault.auto.forward.btn', 'Go Forward');
  protected ok = () => text('global.messages.modal.buttons.ok', 'Ok');
}

/**
 * One shared array gives the toolbar the same reference as long as the icon is shown. It may stand
 * below the class because the getter reads it after the module has been evaluated.
 */
const refresh = [ToolbarIcon.refresh];
