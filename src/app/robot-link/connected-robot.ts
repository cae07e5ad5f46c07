import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, map, Subscription } from 'rxjs';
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

  constructor() {
    const link = inject(MqttRobotService);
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

  private tell(serial: string): void {
    if (serial !== this.serial$.value) this.serial$.next(serial);
  }
}
