/**
 * Names the fixed values exchanged with the cloud or kept in the store: answer codes, network
 * kinds, cache keys and controller paths. Nothing here computes. The enums are numeric, so at run
 * time they map both ways, from name to number and back, while `ServiceNames` holds plain static
 * strings and needs no instance. Members can be renamed freely inside the program, but a changed
 * value no longer matches what the cloud, the monitor or the store holds.
 */
export enum HttpStatusCode {
  /**
   * 0 lies outside the HTTP range, so it cannot be mistaken for a real answer. It is falsy as
   * well, unlike the other codes here.
   */
  Unknown = 0,
  Redirect = 302,
  BadRequest = 400,
  Unauthorized = 401,
  Forbidden = 403,
  NotFound = 404,
  MethodNotAllowed = 405,
  NotAcceptable = 406,
  RequestTimeout = 408,
  Conflict = 409,
  Gone = 410,
  UnprocessableEntity = 422,
  Locked = 423,
  TooManyRequests = 429,
  InternalServer = 500,
  BadGateway = 502,
  ServiceUnavailable = 503,
  GatewayTimeout = 504,
}

/** Numbered as the network monitor reports them. */
export enum ConnectivityTypes {
  /**
   * The one falsy member, so a truth test on the value separates "no network" from the other
   * kinds.
   */
  none = 0,
  wifi = 1,
  mobile = 2,
  ethernet = 3,
  bluetooth = 4,
  vpn = 5,
}

/** Reference lists that are cached; the decimal digits are the key in the store. */
export enum CacheId {
  /**
   * `String(CacheId.CLAIM)` gives the key '101', whereas `CacheId[101]` gives the name 'CLAIM'.
   * Renumbering a member would make it read whatever was stored earlier under its new digits.
   */
  CLAIM = 101,
  COUNTRIES = 102,
  LANGUAGES = 103,
  TITLES = 104,
  DBNAME = 105,
  CHANNELS = 106,
  SENDERTYPES = 107,
  NOTIFICATIONTYPES = 108,
  USER_CURRENT_ROLES = 109,
  WARRANTY_REQUEST_STATUS = 110,
  PAYMENT_STATUS = 111,
  SIM_RENEWAL_STATUS = 112,
  ROLES_ITEMS = 113,
  DATA_PROFILES = 114,
  ROBOT_FIELD_TYPES = 115,
  ROBOT_CONFIG_DESCRIPTORS = 116,
}

/** The controller paths of the cloud, sent exactly as written. */
export class ServiceNames {
  /**
   * Paths have no leading slash, so whoever joins them to a base address has to supply the
   * separator.
   */
  static readonly Authentification = 'authentication/login';
  static readonly Deauthentification = 'authentication/logout';
  static readonly AskForNewPassword = 'authentication/askresetpassword';
  static readonly ResetPassword = 'authentication/resetpassword';
  /**
   * The capitals matter: URL paths are case-sensitive by standard, so these texts must not be
   * brought to one letter case.
   */
  static readonly ChangePassword = 'authentication/ChangePassword';
  static readonly Language = 'language';
  static readonly Country = 'country';
  static readonly UserTitle = 'usertitle';
  static readonly Claim = 'claim';
  static readonly FeaturesProfiles = 'featuresprofiles';
  /**
   * `Fleet` and `FleetMobile` hold the same text and cannot be told apart by value; `LegacyFleet`
   * is a different path, 'fleet'.
   */
  static readonly Fleet = 'fleet2';
  static readonly FleetMobile = 'fleet2';
  static readonly Translation = 'translation';
  static readonly User = 'user';
  static readonly PushNotification = 'pushnotification';
  static readonly Fieldtype = 'fieldtype';
  static readonly Admin = 'admin';
  static readonly Batch = 'batch';
  static readonly RobotData = 'RobotData';
  /**
   * Written out in full with a capital T. Building it from `Test` would give
   * 'test/GetDatabaseName', which is a different text.
   */
  static readonly GetDatabaseName = 'Test/GetDatabaseName';
  static readonly Config = 'config';
  static readonly History = 'History';
  static readonly EntityUnitFinance = 'EntityUnitFinance';
  static readonly EntityUnitType = 'EntityUnitType';
  static readonly EntityUnit = 'EntityUnit';
  static readonly Invoice = 'invoice';
  static readonly LegacyFleet = 'fleet';
  static readonly Maintenance = 'maintenance';
  static readonly PaymentStatus = 'PaymentStatus';
  static readonly Payment = 'payment';
  static readonly Pulse = 'Pulse';
  static readonly RobotAction = 'RobotAction';
  static readonly RobotApi = 'RobotApi';
  static readonly RobotConfig = 'RobotConfig';
  static readonly RobotStatistics = 'RobotStatistics';
  static readonly RobotGroup = 'RobotGroup';
  static readonly Robot = 'Robot';
  static readonly Role = 'Role';
  static readonly Search = 'search';
  static readonly SessionsLog = 'SessionsLog';
  static readonly Simrenewal = 'simrenewal';
  static readonly Nexil = 'nexil';
  static readonly Subscription = 'subscription';
  static readonly Checkout = 'Checkout';
  static readonly Test = 'test';
  static readonly Mongo = 'MongoDB';
  static readonly Version = 'Version';
  static readonly VersionStatus = 'VersionStatus';
  static readonly Updates = 'updates/update';
  static readonly UpdatesTest = 'updates/test';
  static readonly Package = 'updates/package';
  static readonly WarrantyRequestStatus = 'WarrantyRequestStatus';
  static readonly WarrantyRequest = 'WarrantyRequest';
  static readonly Warranty = 'Warranty';
  static readonly Widget = 'widget';
  static readonly ArticleMatchRules = 'ArticleMatchRules';
  static readonly Article = 'article';
  static readonly ConfigManager = 'robotconfigmanager';
  static readonly RobotRtkBase = 'RobotRtkBase';
  static readonly FirebaseAuthentication = 'Firebase';
}
