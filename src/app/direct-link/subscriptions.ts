/*
 * Lists the topics in the link's cache, each with a row that can be opened to show its latest
 * value. The list is a snapshot, taken when the page is shown and again when the device is turned,
 * but each row holds the cache's observable and so follows new values without a new listing.
 */
import { ChangeDetectionStrategy, Component, EventEmitter, inject, Output } from '@angular/core';
import { NsBaseComponent, type OrientationChange } from '@app/core';
import { AppToolbarComponent } from '@app/frame';
import { ToolbarActions } from '@app/model';
import { type CachedTopic, type MqttRequest, MqttRobotService } from '@app/robot-link';
import { JsonRow } from './json-row';

interface SubscriptionItem {
  visible: boolean;
  topic: string;
  /**
   * The observable and not a value, so an open row keeps up with what arrives.
   */
  cache: CachedTopic['observable'];
  wrapper: MqttRequest;
}

/** For staff: what the robot has said last on each topic that somebody has asked about. It asks for nothing itself. */
@Component({
  selector: 'mqtt-subscriptions-list',
  imports: [AppToolbarComponent, JsonRow],
  template: `
    <app-toolbar
      id="MqttSubscriptions"
      [isLocal]="true"
      PageTitle="Mqtt Subscriptions"
      [currentMainIcon]="ToolbarIcon.arrow_back"
      (NavigationIconEvent)="setIconActions($event)"
      (ActionIconEvent)="setIconActions($event)"
    />
    <div class="list">
      @for (item of Items; track item) {
        <json-row
          [topic]="item.topic"
          [data]="item.cache"
          [visible]="item.visible"
          (toggled)="onToggleItem(item)"
        />
      }
    </div>
  `,
  styleUrl: './staff-panel.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MqttSubscriptionsListComponent extends NsBaseComponent {
  @Output() readonly Close = new EventEmitter<void>();

  Items: SubscriptionItem[] = [];

  private readonly link = inject(MqttRobotService);

  override whenShown(): void {
    super.whenShown();
    this.list();
  }

  /** A turn of the device is also how one asks for topics that have come since. */
  override onScreenOrientationChanges({ update }: OrientationChange): void {
    if (update) this.list();
  }

  setIconActions(action: ToolbarActions): void {
    if (action === ToolbarActions.GoBack || action === ToolbarActions.Close) this.Close.emit();
  }

  onToggleItem(item: SubscriptionItem): void {
    // Changed in place: the template tracks rows by item identity, so the row stays and only its
    // visibility changes.
    item.visible = !item.visible;
  }

  private list(): void {
    // Makes new items each time, so listing again closes the rows that were open and replaces them
    // all. An empty cache gives an empty list.
    this.Items = [...this.link.mqttCache].map(([topic, { observable, wrapper }]) => ({
      visible: false,
      topic,
      cache: observable,
      wrapper,
    }));
  }
}
