/** A lawn or driving range that robots look after. `range` marks places where balls are collected. */
export interface Site {
  /**
   * The ground's own name, apart from its customer and town.
   */
  readonly name: string;
  /**
   * For made grounds it comes from the same pattern pair as the name, so the two fit: 'Driving
   * Range Celle' goes with 'Golfclub Celle'.
   */
  readonly customer: string;
  /**
   * makeSite also writes it into the name and customer wherever their patterns have a "{}".
   */
  readonly town: string;
  /**
   * Degrees north, with up to five decimals, which is about a metre on the ground.
   */
  readonly latitude: number;
  /**
   * Degrees east, so places west of Greenwich are negative: the Great Lawn in New York has
   * -73.96652.
   */
  readonly longitude: number;
  /**
   * May be left out, which reads as no range.
   */
  readonly range?: boolean;
}

/** Hand-picked grounds; the first robots of every fleet stand here. */
const picked: readonly [string, string, string, number, number, 'range'?][] = [
  ['Laeken Park South', 'City of Brussels', 'Brussels', 50.88872, 4.35586],
  ['Great Meadow', 'Hyde Park Events', 'London', 51.50742, -0.16431],
  ['Polo Ground', 'Phoenix Park Greens', 'Dublin', 53.3567, -6.3206],
  ['Links Practice Range', 'St Andrews Golf School', 'St Andrews', 56.34921, -2.81304, 'range'],
  ['Festwiese', 'Stadtpark Hamburg', 'Hamburg', 53.59643, 10.02114],
  ['Schönfeldwiese', 'Gartenamt München', 'München', 48.14862, 11.5899],
  ['Tempelhof Runway Lawn', 'Grün Berlin Süd', 'Berlin', 52.4741, 13.40372],
  ['Bagatelle – Grande Pelouse', 'Jardins de Paris Ouest', 'Paris', 48.86889, 2.24612],
  ["Tête d'Or", 'Ville de Lyon', 'Lyon', 45.77672, 4.85295],
  ['Practice du Vieux Chêne', 'Golf du Vieux Chêne', 'Chantilly', 49.20284, 2.47622, 'range'],
  ['Westerpark Veld', 'Groenbeheer Amsterdam', 'Amsterdam', 52.38692, 4.87621],
  ['Gärdet', 'Kungliga Marker', 'Stockholm', 59.34218, 18.10527],
  ['Fælledparken', 'Østerbro Idræt', 'København', 55.70134, 12.56811],
  ['Frogner', 'Oslo Bydrift', 'Oslo', 59.92712, 10.70133],
  ['Parco Sempione', 'Verde Milano', 'Milano', 45.47271, 9.17652],
  ['Casa de Campo', 'Jardines del Lago', 'Madrid', 40.41832, -3.74912],
  ['Great Lawn', 'Uptown Parks Trust', 'New York', 40.78141, -73.96652],
  ['Parade Ground', 'Boston Grounds Crew', 'Boston', 42.35488, -71.06688],
  ['Butler Field', 'Lakefront Events', 'Chicago', 41.87861, -87.61942],
  ['Polo Fields', 'West Park Athletics', 'San Francisco', 37.76831, -122.49272],
  ['Cliffside Range', 'Cliffside Golf Academy', 'La Jolla', 32.90452, -117.24512, 'range'],
  ['Zilker Great Lawn', 'Barton Springs Parks', 'Austin', 30.26682, -97.77283],
  ['Brockton Oval', 'Vancouver Cricket', 'Vancouver', 49.30021, -123.12084],
  ['Plaines Nord', 'Parcs de Québec', 'Québec', 46.80082, -71.22112],
];

/**
 * Spells the tuples out as objects and keeps their order. A missing sixth element is undefined,
 * which the comparison turns into false: 'Links Practice Range' gets true, 'Great Meadow' false.
 */
export const pickedSites: readonly Site[] = picked.map(
  ([name, customer, town, latitude, longitude, range]) => ({
    name,
    customer,
    town,
    latitude,
    longitude,
    range: range === 'range',
  }),
);
