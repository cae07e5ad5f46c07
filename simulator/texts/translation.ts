/** Texts by their keys. */
export type Table = Record<string, string>;

/**
 * The texts of a language other than English. It also has a text for what English calls differently from
 * page to page: those keys are missing from the English table, so that each page shows its own default.
 */
export type Translation = Table &
  Record<
    | 'registration.buttons.confirm'
    | 'global.messages.noDataFound'
    | 'global.messages.error'
    | 'global.messages.error.title'
    | 'fleet.single.dashboard.navigation.button.title.commands-log'
    | 'profile.headers.password.change'
    | 'fleet.multi.dashboard.widget.search.list.entry.dealer'
    | 'robot.direct.link.feature.title'
    | 'robot.direct.link.gps.quality.low.title'
    | 'global.messages.error.default'
    | 'component.robot.configurator.title'
    | 'configurator.messages.reloadConfigFromRobot.title',
    string
  >;
