/**
 * Supplies the shared words of the frame around the pages: message severity, dialog answers, modal
 * keys, toolbar actions and pictures, drawers, orientation, links, sorting and logging. Most are
 * text enums, which stay readable when logged but have no lookup from value back to name. The
 * numeric ones start at 0, so their first member is falsy. Severity rises with its number, from 0
 * for success to 3 for an error, and can be compared with `<` and `>`.
 */
export enum Severity {
  Success = 0,
  Info = 1,
  Warning = 2,
  Error = 3,
}

/** What a dialog answers; one that is dismissed answers `DISMISS`. */
export enum DialogActionType {
  /**
   * Every answer is a non-empty text and therefore truthy, `CANCEL` and `DISMISS` included.
   * Compare with the expected member; a bare truth test would take a refusal for consent.
   */
  OK = 'OK',
  CANCEL = 'CANCEL',
  DISMISS = 'DISMISS',
  QUIT = 'QUIT',
  LOAD = 'LOAD',
  RELOAD = 'RELOAD',
  SAVE = 'SAVE',
}

/** One modal of each kind is open at a time; it registers under its key. */
export enum ModalKey {
  /**
   * Written as literals, the keys do not depend on the run-time `name` of a class, which a
   * production build may shorten. Two members with equal texts would count as one kind and share
   * its single place.
   */
  RobotNotificationConfigComponent = 'RobotNotificationConfigComponent',
  CommandsLogComponent = 'CommandsLogComponent',
  CalendarDaySelectorComponent = 'CalendarDaySelectorComponent',
  HistoryAlarmsListComponent = 'HistoryAlarmsListComponent',
  CyclesEventsListComponent = 'CyclesEventsListComponent',
  WebWrapperComponent = 'WebWrapperComponent',
  ArticleViewerComponent = 'ArticleViewerComponent',
  UserPasswordComponent = 'UserPasswordComponent',
  NotificationsPopupComponent = 'NotificationsPopupComponent',
  FieldTypesEditComponent = 'FieldTypesEditComponent',
  ConfiguratorCuttingHeightsComponent = 'ConfiguratorCuttingHeightsComponent',
  ConfiguratorSettingsComponent = 'ConfiguratorSettingsComponent',
  ConfiguratorWorkPercentagesComponent = 'ConfiguratorWorkPercentagesComponent',
  ConfiguratorJsonViewerComponent = 'ConfiguratorJsonViewerComponent',
  ListItemPickerComponent = 'ListItemPickerComponent',
  ModalBaseComponent = 'ModalBaseComponent',
}

/** What the page toolbar raises when an icon is tapped. */
export enum ToolbarActions {
  ToggleLeftMenu = 'ToggleLeftMenu',
  ToggleRightMenu = 'ToggleRightMenu',
  GoBack = 'GoBack',
  Close = 'Close',
  Refresh = 'Refresh',
  /**
   * One action serves both directions, while `ToolbarIcon` has separate pictures `lock` and
   * `unlock`; the action alone does not tell the new state.
   */
  ToggleLock = 'ToggleLock',
  ShowInfo = 'ShowInfo',
  NotificationTest = 'NotificationTest',
  Download = 'Download',
  Upload = 'Upload',
  Settings = 'Settings',
  Parameters = 'Parameters',
  Plus = 'Plus',
  Debug = 'Debug',
  ExpandMore = 'ExpandMore',
  ExpandLess = 'ExpandLess',
  More = 'More',
}

/** Each value names a picture. */
export enum ToolbarIcon {
  /**
   * These texts are not interchangeable with the actions above: the action is 'Plus', the picture
   * 'plus'.
   */
  menu = 'menu',
  menu_opened = 'menu_opened',
  close = 'close',
  chevron_left = 'chevron_left',
  arrow_back = 'arrow_back',
  notifications = 'notifications',
  notifications_closed = 'notifications_closed',
  notifications_off = 'notifications_off',
  notification_test = 'notification_test',
  refresh = 'refresh',
  error = 'error',
  alarms = 'alarms',
  lock = 'lock',
  unlock = 'unlock',
  info = 'info',
  robot_download = 'robot_download',
  robot_upload = 'robot_upload',
  settings = 'settings',
  parameters = 'parameters',
  plus = 'plus',
  debug = 'debug',
  expand_more = 'expand_more',
  expand_less = 'expand_less',
  more = 'more',
}

export enum DrawerSide {
  left = 'left',
  right = 'right',
  top = 'top',
  bottom = 'bottom',
}

export enum DrawerAction {
  open = 'open',
  close = 'close',
}

/**
 * The browser's own orientation types are longer, such as 'landscape-primary', so they have to be
 * reduced to these words before comparing.
 */
export enum ScreenOrientation {
  landscape = 'landscape',
  portrait = 'portrait',
  unknown = 'unknown',
}

/** Where a link in an article leads; `BROWSER` opens outside the application. */
export enum LinkType {
  ROUTER = 'ROUTER',
  ARTICLE = 'ARTICLE',
  BROWSER = 'BROWSER',
}

export enum SchedulerMenuAction {
  CLEAR = 0,
}

/**
 * `UNSET` is 2 and truthy while `ASC` is 0 and falsy, so a truth test gets both wrong; compare
 * with the member.
 */
export enum SortDirection {
  ASC = 0,
  DESC = 1,
  UNSET = 2,
}

export enum LogLevel {
  /**
   * Being texts, the levels do not sort by gravity: 'Error' comes before 'Info' in the alphabet. A
   * threshold needs an order of its own.
   */
  DEBUG = 'Debug',
  INFO = 'Info',
  WARN = 'Warn',
  ERROR = 'Error',
}
