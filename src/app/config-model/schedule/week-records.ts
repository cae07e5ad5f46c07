/** The week of one area as the scheduler draws it: Monday first, times in minutes after midnight. */
export interface ParcelInfo {
  Id: number;
  Label: string;
  /** False: the area has no timetable of its own. */
  Enabled: boolean;
  Display: boolean;
  HasWorkPercentage: boolean;
  Index?: number;
  Days: ParcelDayInfo[];
}

export interface ParcelDayInfo {
  /** 0 is Monday. */
  Index?: number;
  Periods: ParcelPeriodInfo[];
}

export interface ParcelPeriodInfo {
  From: number;
  /** 1440 is the end of the day. */
  To: number;
  IsEnabled: boolean;
  DayIndex?: number;
  ParcelIndex?: number;
  Index?: number;
  /** How far the period may grow before it meets its neighbours. */
  MinFrom?: number;
  MaxTo?: number;
}
