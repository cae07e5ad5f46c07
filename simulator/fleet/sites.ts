/** A lawn or driving range that a robot looks after. `range` marks places where balls are collected. */
export interface Site {
  readonly name: string;
  readonly customer: string;
  readonly latitude: number;
  readonly longitude: number;
  readonly country: string;
  readonly range?: true;
}

const site = (
  name: string,
  customer: string,
  latitude: number,
  longitude: number,
  country: string,
  range?: true,
): Site => ({ name, customer, latitude, longitude, country, range });

/** Hand-picked grounds; the first robots of every fleet stand on these. */
export const sites: readonly Site[] = [
  site('Laeken Park South', 'City of Brussels', 50.88872, 4.35586, 'BE'),
  site('Great Meadow', 'Hyde Park Events', 51.50742, -0.16431, 'GB'),
  site('Phoenix Park Polo Ground', 'Dublin Greens', 53.3567, -6.3206, 'IE'),
  site('Links Practice Range', 'St Andrews Golf School', 56.34921, -2.81304, 'GB', true),
  site('Festwiese', 'Stadtpark Hamburg', 53.59643, 10.02214, 'DE'),
  site('Schönfeldwiese', 'Gartenamt München', 48.14862, 11.5899, 'DE'),
  site('Tempelhof Runway Lawn', 'Grün Berlin Süd', 52.4741, 13.40372, 'DE'),
  site('Bagatelle Pelouse', 'Jardins de Paris Ouest', 48.86889, 2.24612, 'FR'),
  site("Tête d'Or Grande Pelouse", 'Ville de Lyon', 45.77672, 4.85295, 'FR'),
  site('Chantilly Practice', 'Golf du Vieux Chêne', 49.20284, 2.47622, 'FR', true),
  site('Westerpark Veld', 'Groenbeheer Amsterdam', 52.38692, 4.87621, 'NL'),
  site('Gärdet', 'Kungliga Marker', 59.34218, 18.10527, 'SE'),
  site('Fælledparken', 'Østerbro Idræt', 55.70134, 12.56811, 'DK'),
  site('Frogner Lawn', 'Oslo Bydrift', 59.92712, 10.70133, 'NO'),
  site('Parco Sempione', 'Verde Milano', 45.47271, 9.17652, 'IT'),
  site('Casa de Campo', 'Jardines del Lago', 40.41832, -3.74912, 'ES'),
  site('Great Lawn', 'Uptown Parks Trust', 40.78141, -73.96652, 'US'),
  site('Common Parade Ground', 'Boston Grounds Crew', 42.35488, -71.06688, 'US'),
  site('Butler Field', 'Lakefront Events', 41.87861, -87.61942, 'US'),
  site('Polo Fields', 'West Park Athletics', 37.76831, -122.49272, 'US'),
  site('Torrey Range', 'Cliffside Golf Academy', 32.90452, -117.24512, 'US', true),
  site('Zilker Great Lawn', 'Barton Springs Parks', 30.26682, -97.77283, 'US'),
  site('Brockton Oval', 'Vancouver Cricket', 49.30021, -123.12084, 'CA'),
  site('Plaines Nord', 'Parcs de Québec', 46.80082, -71.22112, 'CA'),
];
