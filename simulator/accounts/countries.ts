/** ISO 3166 codes; the names come from the runtime. */
const codes =
  `AD AE AF AG AL AM AO AR AT AU AZ BA BB BD BE BF BG BH BI BJ BN BO BR BS BT BW BY BZ CA CD
CF CG CH CI CL CM CN CO CR CU CV CY CZ DE DJ DK DM DO DZ EC EE EG ER ES ET FI FJ FM FR GA GB GD GE GH GM
GN GQ GR GT GW GY HN HR HT HU ID IE IL IN IQ IR IS IT JM JO JP KE KG KH KI KM KN KR KW KZ LA LB LC LI LK
LR LS LT LU LV LY MA MC MD ME MG MH MK ML MM MN MR MT MU MV MW MX MY MZ NA NE NG NI NL NO NP NR NZ OM PA
PE PG PH PK PL PT PW PY QA RO RS RU RW SA SB SC SD SE SG SI SK SL SM SN SO SR SS ST SV SY SZ TD TG TH TJ
TL TM TN TO TR TT TV TW TZ UA UG US UY UZ VC VE VN VU WS YE ZA ZM ZW`.split(/\s+/);

/**
 * The Id is the place in the list, AD being 1 and AE 2, so a new code belongs at the end: anywhere
 * else it would change the Ids of the countries behind it.
 */
export const countries = codes.map((ISOCode, index) => ({
  Id: index + 1,
  ISOCode,
  Name: new Intl.DisplayNames('en', { type: 'region' }).of(ISOCode)!,
  ResourceKey: `country.${ISOCode}`,
}));

/** The names of the countries as texts of one language's table. */
export function countryTexts(culture: string): Record<string, string> {
  // Uses the same ResourceKey as the list, so country.DE leads to Germany in English and to
  // Deutschland in German.
  const names = new Intl.DisplayNames(culture, { type: 'region' });
  return Object.fromEntries(countries.map((c) => [c.ResourceKey, names.of(c.ISOCode)!]));
}
