/** Which input of a form is being validated. */
export enum FieldType {
  /**
   * 0 is a real field here, so a check for "no field given" must compare with `undefined` and not
   * rely on truthiness.
   */
  Title = 0,
  LastName = 1,
  FirstName = 2,
  Name = 3,
  Email = 4,
  Text = 5,
  CurrentPassword = 6,
  Password = 7,
  PasswordConfirmation = 8,
  Language = 9,
  TimeZone = 10,
  SiteName = 11,
  StreetName = 12,
  StreetNumber = 13,
  ZipCode = 14,
  City = 15,
  Country = 16,
  PhoneNumber = 17,
  SerialNumber = 18,
  ValidationCode = 19,
  RobotName = 20,
  Dealer = 21,
  StationId = 22,
  IpAddress = 23,
  Port = 24,
  Prefix = 25,
  Timeout = 26,
  KeepAlive = 27,
}

/** The kinds of validation rules. */
export enum FormFieldType {
  /**
   * Also 0 and therefore falsy: a rule whose kind is tested for truth would lose this one.
   */
  NonEmpty = 0,
  MaximumLength = 1,
  MinimumLength = 2,
  PasswordComplexity = 3,
  Regex = 4,
  Equal = 5,
  Lower = 6,
  Greater = 7,
  EqualOrGreater = 8,
  EqualOrLower = 9,
  Different = 10,
  Between = 11,
  BetweenInclusive = 12,
  Min = 13,
  Max = 14,
  Latitude = 15,
  Longitude = 16,
  Heading = 17,
  String = 18,
  Number = 19,
}

/** Units as parameter descriptors name them. */
export enum FormFieldUnit {
  /**
   * Each value repeats its member name, so the text from a descriptor can serve directly as a key
   * of `Symbols`: 'Meter' leads to 'm'.
   */
  Second = 'Second',
  Minute = 'Minute',
  Hour = 'Hour',
  MilliMeter = 'MilliMeter',
  CentiMeter = 'CentiMeter',
  /**
   * The small m after "Centi" differs from `CentiMeter` above. Lookups are case-sensitive, so the
   * same spelling has to stand in `Symbols`.
   */
  CentimeterSecond = 'CentimeterSecond',
  Meter = 'Meter',
  MeterSecond = 'MeterSecond',
  Celsius = 'Celsius',
  Fahrenheit = 'Fahrenheit',
  Percentage = 'Percentage',
  Degree = 'Degree',
  /**
   * Looking this one up in `Symbols` yields `undefined`, so the caller has to handle that before
   * joining it to a value, or the text would end in "undefined".
   */
  DegreeEast = 'DegreeEast',
  Radian = 'Radian',
  Inch = 'Inch',
  Feet = 'Feet',
  MileHour = 'MileHour',
  Mile = 'Mile',
  Volt = 'Volt',
  Current = 'Current',
  Power = 'Power',
}

/** What is written after a value; looked up by the name of its unit. `DegreeEast` has no symbol. */
export enum Symbols {
  /**
   * Keys must match `FormFieldUnit` letter for letter. The compiler does not tie the two enums
   * together, so a unit added there without a partner here is simply not found.
   */
  Second = 'sec',
  Minute = 'min',
  Hour = 'hour',
  MilliMeter = 'mm',
  CentiMeter = 'cm',
  CentimeterSecond = 'cm/s',
  Meter = 'm',
  MeterSecond = 'm/s',
  Celsius = '°c',
  Fahrenheit = '°f',
  Percentage = '%',
  Degree = 'deg',
  Radian = 'rad',
  Inch = 'inch',
  Feet = 'ft',
  MileHour = 'mph',
  Mile = 'mi',
  Volt = 'V',
  Current = 'A',
  Power = 'W',
}

/**
 * The names with a colon are not valid identifiers, so they are quoted and can only be reached
 * with brackets, as in `FormFieldTimeFormat['HH:MM']`.
 */
export enum FormFieldTimeFormat {
  HH = 'HH',
  MM = 'MM',
  SS = 'SS',
  'HH:MM' = 'HH:MM',
  'HH:MM:SS' = 'HH:MM:SS',
}

export enum UnitSystem {
  Metric = 'Metric',
  Imperial = 'Imperial',
}

/** The editor that a parameter descriptor asks for. */
export enum PropertyEditorType {
  SELECTOR = 'SELECTOR',
  STRING = 'STRING',
  TEXTAREA = 'TEXTAREA',
  NUMBER = 'NUMBER',
  NUMBER_OR_DEFAULT = 'NUMBER_OR_DEFAULT',
  INTEGER = 'INTEGER',
  TOGGLE = 'TOGGLE',
  LATITUDE = 'LATITUDE',
  LONGITUDE = 'LONGITUDE',
  HEADING = 'HEADING',
  TIME = 'TIME',
  SLIDER = 'SLIDER',
  BUTTON = 'BUTTON',
  ARRAY = 'ARRAY',
}

export enum CustomButton {
  Regular = 0,
  CuttingHead = 1,
}
