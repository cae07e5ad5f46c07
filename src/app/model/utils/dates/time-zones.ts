/** Names that many browsers know but list under their older forms only. */
const newerNames = [
  'Africa/Asmara',
  'America/Argentina/Buenos_Aires',
  'America/Argentina/Catamarca',
  'America/Argentina/Cordoba',
  'America/Argentina/Jujuy',
  'America/Argentina/Mendoza',
  'America/Atikokan',
  'America/Indiana/Indianapolis',
  'America/Kentucky/Louisville',
  'America/Nuuk',
  'Asia/Ho_Chi_Minh',
  'Asia/Kathmandu',
  'Asia/Kolkata',
  'Asia/Yangon',
  'Atlantic/Faroe',
  'Europe/Kyiv',
  'Pacific/Chuuk',
  'Pacific/Kanton',
  'Pacific/Pohnpei',
  'UTC',
];

const deviceZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;

/** The zones that a person may choose; the device's own one is always among them. */
export const zoneNames = (): string[] =>
  [...new Set([...Intl.supportedValuesOf('timeZone'), ...newerNames, deviceZone()])].sort();

const offsetFormat = (zone: string) =>
  new Intl.DateTimeFormat('en-US', { timeZone: zone, timeZoneName: 'longOffset' });

// Making a format takes a hundred times longer than using it, and lists of dates ask for one zone over and over.
let latest: { zone: string; format: Intl.DateTimeFormat } | undefined;

/** Minutes east of UTC at that moment; none for a name that is no zone. */
export function zoneOffset(zone: string, moment: Date = new Date()): number | undefined {
  try {
    if (latest?.zone !== zone) latest = { zone, format: offsetFormat(zone) };
    const [, sign, hours, minutes] =
      /GMT([+-])(\d\d):(\d\d)/.exec(latest.format.format(moment)) ?? [];
    return sign ? Number(`${sign}1`) * (Number(hours) * 60 + Number(minutes)) : 0;
  } catch {
    return undefined;
  }
}
