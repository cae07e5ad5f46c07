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
  'IsRobotAccess',
  'MqttInfos',
  'EndReason',
];
