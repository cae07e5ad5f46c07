import {
  type AfterViewChecked,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  inject,
  InjectionToken,
  Input,
  Output,
} from '@angular/core';
import { type Observable, Subscription } from 'rxjs';
import { NotificationsService } from '@app/cloud';
import {
  AppToolbarService,
  type BusMessage,
  NsBaseComponent,
  ResourcesPathPipe,
  text,
  TranslationDirective,
} from '@app/core';
import { ToolbarActions, ToolbarIcon } from '@app/model';
import { namePage, pictureUrl, PopupMenu, TapDirective } from '@app/platform';
import { Late, type LateComponent } from '../late';
import { actionOf, navigationOf, nameOf } from './icons';

/** Counts the robots of the fleet that are in alarm; toolbars show it while they have an alarms icon. */
export const ALERT_WIDGET = new InjectionToken<LateComponent>('ALERT_WIDGET');

/** A second tap within this time was not meant as one. */
const GUARD = 500;

/**
 * The bar at the top of every page and modal. It turns taps into events and decides nothing.
 *
 * With `isLocal` it shows what its host binds; without, it is the toolbar of the logged-in area and shows the state of
 * `AppToolbarService`, which the screens there set.
 */
@Component({
  selector: 'app-toolbar',
  imports: [Late, ResourcesPathPipe, TapDirective],
  templateUrl: './toolbar.html',
  styleUrl: './toolbar.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
  host: { '[class.beside]': 'isLocal && isMasterDetailMode' },
})
export class AppToolbarComponent extends NsBaseComponent implements AfterViewChecked {
  /** In log lines. */
  @Input() id = '';
  @Input() isLocal = false;
  /** The toolbar of the pane beside a list. */
  @Input() isMasterDetailMode = false;
  @Input() PageTitle: string | null = null;
  @Input() PageSubTitle: string | null = null;
  /** Shows all of a long title, which has two lines otherwise. */
  @Input() PageTitleWrap = false;
  /** Ends in "…" where its line does: a beginning says more than an end, on every page. */
  @Input() BelowTitle: string | null = null;
  @Input() ShowToolbarContent = true;
  @Input() currentMainIcon: ToolbarIcon | null = null;
  /** Any value shows the count of robots in alarm. */
  @Input() currentAlarmIcon: ToolbarIcon | null = null;
  @Input() currentActionIcon: ToolbarIcon | null = null;
  /** What that one is called here; as its icon when missing. */
  @Input() ActionName: string | null = null;
  @Input() currentActionIcons: ToolbarIcon[] | null = null;
  /** The labels of the overflow menu. */
  @Input() menuItems: string[] | null = null;

  @Output('NavigationIconEvent') readonly NavigationEmitter = new EventEmitter<ToolbarActions>(
    true,
  );
  @Output('ActionIconEvent') readonly ActionEmitter = new EventEmitter<ToolbarActions>(true);
  /** The label chosen in the overflow menu. */
  @Output('OverflowMenuEvent') readonly MenuEmitter = new EventEmitter<string>(true);

  NumberOfUnRead = 0;
  OverflowMenuOpened = false;

  protected readonly alertWidget = inject(ALERT_WIDGET, { optional: true });
  protected readonly picture = pictureUrl;
  protected readonly nameOf = nameOf;

  private readonly toolbar = inject(AppToolbarService);
  private readonly notifications = inject(NotificationsService);
  private readonly popupMenu = inject(PopupMenu);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private shared = Subscription.EMPTY;
  private navigationGuard = false;
  private bellGuard = false;

  constructor() {
    super();
    this.toolbar.Toolbar = this;
  }

  ngAfterViewChecked(): void {
    namePage(this.element, this.PageTitle ?? '');
  }

  override whenShown(): void {
    super.whenShown();
    this.report('whenShown');
    this.shared.unsubscribe();
    if (!this.isLocal) this.follow();
  }

  override whenHidden(): void {
    super.whenHidden();
    this.report('whenHidden');
    this.shared.unsubscribe();
  }

  override onBusMessage({ target, action, payload }: BusMessage): void {
    if (target !== 'app-toolbar' || action !== 'alarms') return;
    if (payload === 'show') this.currentAlarmIcon = ToolbarIcon.error;
    if (payload === 'hide') this.currentAlarmIcon = null;
  }

  onClickNavigationIcon(): void {
    if (this.navigationGuard) return;
    this.navigationGuard = true;
    setTimeout(() => (this.navigationGuard = false), GUARD);
    for (const action of navigationOf(this.currentMainIcon)) this.NavigationEmitter.emit(action);
  }

  onClickActionIcon(icon = this.currentActionIcon): void {
    if (!icon) return;
    const action = actionOf(icon);
    if (action === ToolbarActions.ToggleRightMenu) {
      if (this.bellGuard) return;
      this.bellGuard = true;
      setTimeout(() => (this.bellGuard = false), GUARD);
    }
    if (action) this.ActionEmitter.emit(action);
    this.toolbar.onClickToolbarIcon.next(icon);
  }

  async onClickMenuIcon(anchor: Element | Event): Promise<void> {
    const labels = this.menuItems;
    if (!labels?.length || this.OverflowMenuOpened) return;
    this.OverflowMenuOpened = true;
    try {
      const cancel = TranslationDirective.Translate(
        'global.messages.modal.buttons.cancel',
        null,
        'Cancel',
      );
      const label = labels[await this.popupMenu.choose(anchor, labels, cancel)];
      if (label === undefined) return;
      this.MenuEmitter.emit(label);
      this.toolbar.onClickMenuItem.next(label);
    } catch (error) {
      this.logger.debug(JSON.stringify(error));
    } finally {
      this.OverflowMenuOpened = false;
    }
  }

  /** The badge, for those who don't see it. */
  protected nameWithCount(icon: ToolbarIcon): string {
    const { NumberOfUnRead: count } = this;
    if (!count || icon !== ToolbarIcon.notifications) return nameOf(icon);
    return `${nameOf(icon)}, ${text('notification.unread', 'Unread')}: ${count}`;
  }

  private follow(): void {
    const { toolbar } = this;
    this.shared = new Subscription();
    const copy = <T>(values: Observable<T>, to: (value: T) => void) =>
      this.shared.add(values.subscribe(to));
    copy(toolbar.title, (text) => (this.PageTitle = text));
    copy(toolbar.subtitle, (text) => (this.PageSubTitle = text));
    copy(toolbar.belowtitle, (text) => (this.BelowTitle = text));
    copy(toolbar.mainIcon, (icon) => (this.currentMainIcon = icon));
    copy(toolbar.actionIcon, (icon) => (this.currentActionIcon = icon));
    copy(toolbar.actionIcons, (icons) => (this.currentActionIcons = icons));
    copy(toolbar.alarmsIcon, (icon) => (this.currentAlarmIcon = icon));
    copy(toolbar.overflowMenuItems, (labels) => (this.menuItems = labels));
    copy(this.notifications.NumberOfUnRead, (count) => (this.NumberOfUnRead = count));
  }

  private report(what: string): void {
    this.logger.debug(`NS AppToolbarComponent ${this.id} ${what}${this.isLocal ? ' [local]' : ''}`);
  }
}
