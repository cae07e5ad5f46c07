/*
 * Looks up what a tap on a toolbar icon raises and what the icon is called. The toolbar asks by
 * the place where it shows the icon: `navigationOf` gives its main icon a list of actions to emit
 * in turn, `actionOf` gives the others one action at most. The same icon can differ between the
 * two: `close` also toggles the left menu as main icon, but not as action icon.
 */
import { TranslationDirective } from '@app/core';
import { ToolbarActions, ToolbarIcon } from '@app/model';

/** What a tap on the navigation icon raises, in this order. */
const navigation: Partial<Record<ToolbarIcon, ToolbarActions[]>> = {
  [ToolbarIcon.menu]: [ToolbarActions.ToggleLeftMenu],
  [ToolbarIcon.close]: [ToolbarActions.ToggleLeftMenu, ToolbarActions.Close],
  [ToolbarIcon.refresh]: [ToolbarActions.Refresh],
  [ToolbarIcon.chevron_left]: [ToolbarActions.GoBack],
  [ToolbarIcon.arrow_back]: [ToolbarActions.GoBack],
};

/**
 * An icon without an entry, such as `error`, raises no action, but the toolbar still passes it to
 * `onClickToolbarIcon`. Whatever maps to `ToggleRightMenu` here also comes under the toolbar's 500
 * ms guard against a second tap.
 */
const actions: Partial<Record<ToolbarIcon, ToolbarActions>> = {
  [ToolbarIcon.notifications]: ToolbarActions.ToggleRightMenu,
  [ToolbarIcon.notifications_closed]: ToolbarActions.ToggleRightMenu,
  [ToolbarIcon.notification_test]: ToolbarActions.NotificationTest,
  [ToolbarIcon.refresh]: ToolbarActions.Refresh,
  [ToolbarIcon.close]: ToolbarActions.Close,
  [ToolbarIcon.lock]: ToolbarActions.ToggleLock,
  [ToolbarIcon.unlock]: ToolbarActions.ToggleLock,
  [ToolbarIcon.info]: ToolbarActions.ShowInfo,
  [ToolbarIcon.robot_download]: ToolbarActions.Download,
  [ToolbarIcon.robot_upload]: ToolbarActions.Upload,
  [ToolbarIcon.menu]: ToolbarActions.ToggleLeftMenu,
  [ToolbarIcon.settings]: ToolbarActions.Settings,
  [ToolbarIcon.parameters]: ToolbarActions.Parameters,
  [ToolbarIcon.plus]: ToolbarActions.Plus,
  [ToolbarIcon.debug]: ToolbarActions.Debug,
  [ToolbarIcon.expand_more]: ToolbarActions.ExpandMore,
  [ToolbarIcon.expand_less]: ToolbarActions.ExpandLess,
  [ToolbarIcon.more]: ToolbarActions.More,
};

/** For screen readers. */
const names: Record<ToolbarIcon, string> = {
  [ToolbarIcon.menu]: 'Menu',
  [ToolbarIcon.menu_opened]: 'Menu',
  [ToolbarIcon.close]: 'Close',
  [ToolbarIcon.refresh]: 'Refresh',
  [ToolbarIcon.chevron_left]: 'Back',
  [ToolbarIcon.arrow_back]: 'Back',
  [ToolbarIcon.notifications]: 'Notifications',
  [ToolbarIcon.notifications_closed]: 'Close notifications',
  [ToolbarIcon.notifications_off]: 'Notifications are off',
  [ToolbarIcon.notification_test]: 'Test notifications',
  [ToolbarIcon.lock]: 'Locked',
  [ToolbarIcon.unlock]: 'Unlocked',
  [ToolbarIcon.error]: 'Alarms',
  [ToolbarIcon.alarms]: 'Alarms',
  [ToolbarIcon.info]: 'Information',
  [ToolbarIcon.robot_download]: 'Read from the robot',
  [ToolbarIcon.robot_upload]: 'Send to the robot',
  [ToolbarIcon.settings]: 'Settings',
  [ToolbarIcon.parameters]: 'Parameters',
  [ToolbarIcon.plus]: 'Add',
  [ToolbarIcon.debug]: 'Debug',
  [ToolbarIcon.expand_more]: 'Show more',
  [ToolbarIcon.expand_less]: 'Show less',
  [ToolbarIcon.more]: 'More',
};

/**
 * No icon, or one without an entry, gives an empty list, so the toolbar's loop emits nothing.
 */
export const navigationOf = (icon: ToolbarIcon | null) => (icon && navigation[icon]) || [];
export const actionOf = (icon: ToolbarIcon) => actions[icon];
/**
 * The icon's value ends the translation key, as in `toolbar.icons.refresh`. `names` is a full
 * `Record`, so a new icon does not compile until it has a name there.
 */
export const nameOf = (icon: ToolbarIcon) =>
  TranslationDirective.Translate(`toolbar.icons.${icon}`, null, names[icon]);
