/**
 * The session's entries in the plain store; in a browser they belong to the tab. The token lies in the secure one, which
 * nobody clears. The first says whose session it is.
 */
export const SESSION_KEYS = [
  'UserId',
  'FirstName',
  'Name',
  'Login',
  'AmountOfRobots',
  'LanguageId',
  'LanguageCode',
  'TimeFormat',
  'DateFormat',
  'Timezone',
  'UserEntityPathHash',
  'SimMenu',
  'GDPR',
  'HasSeenWelcomeStandardUser',
  'LastGraphType',
  'DiscoveryHistory',
  'IsRobotAccess',
  'MqttInfos',
  'EndReason',
];

/**
 * Those that a tab keeps for itself. Not the recorded border: its store makes the page wait for each write, and a large
 * text for long.
 */
export const TAB_KEYS = SESSION_KEYS.filter((key) => key !== 'DiscoveryHistory');
