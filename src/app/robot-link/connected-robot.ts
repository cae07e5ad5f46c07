import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, map, Subscription } from 'rxjs';
import { text } from '@app/core';
import { MqttRobotService } from './mqtt-robot';
import { RobotMqttTopic, textOrNull } from './topics';

/**
 * Which robot is at the other end. Every robot answers at the same address, so after each connection, silent ones
 * included, it has to say so again before anything that belongs to one robot is sent.
 */
@Injectable({ providedIn: 'root' })
export class ConnectedRobot {
  /** Its serial number in upper case; the empty text until it is known, and while the link is down. */
  readonly serial$ = new BehaviorSubject('');

  private infos = Subscription.EMPTY;
  private readonly link = inject(MqttRobotService);

  constructor() {
    const { link } = this;
    link.connected$.subscribe((isConnected) => {
      this.infos.unsubscribe();
      this.tell('');
      if (!isConnected) return;
      // The stream still holds what was said on the last connection.
      link.unsubscribe(RobotMqttTopic.robotGetBrainInfo);
      this.infos = link
        .robotInfos()
        .pipe(map((infos) => textOrNull(infos?.['serialnr'])?.toUpperCase() ?? ''))
        .subscribe((serial) => this.tell(serial));
    });
  }

  is(serial: string | null | undefined): boolean {
    return !!serial && serial.toUpperCase() === this.serial$.value;
  }

  /** Another one has answered. */
  isOther(serial: string | null | undefined): boolean {
    return !!this.serial$.value && !this.is(serial);
  }

  /** Another one has answered, or none has said yet who it is. Without a link nothing gets anywhere. */
  mayBeOther(serial: string | null | undefined): boolean {
    return this.link.getConnected() && !this.is(serial);
  }

  /** Before anything is sent that concerns this robot alone. Fails with a text that can be shown. */
  mustBe(serial: string | null | undefined): void {
    if (this.mayBeOther(serial)) throw new Error(otherRobot());
  }

  private tell(serial: string): void {
    if (serial !== this.serial$.value) this.serial$.next(serial);
  }
}

export const otherRobot = () =>
  text(
    'robot.direct.link.other.robot',
    'Another robot may have been connected meanwhile. Nothing has been sent.',
  );
