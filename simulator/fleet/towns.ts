/*
 * Makes up grounds by drawing a town, then a kind of ground in that town's language, and then a
 * spot a little way off the town's centre. Every choice comes from the Random that is passed in,
 * so the order of the draws matters: another draw in between shifts all that follow from the same
 * source.
 */
import type { Random } from '../random';
import type { Site } from './sites';

/**
 * The language in which grounds are named, not the country: Namur takes the French patterns and
 * Winterthur the German ones. A new language also needs its entry in the grounds table, with the
 * range first.
 */
type Language = 'en' | 'fr' | 'nl' | 'de' | 'sv' | 'da' | 'no' | 'es' | 'it';

/** Kinds of ground: name and customer ("{}" is the town); the first of each language is a range. */
const grounds: Record<Language, readonly [string, string][]> = {
  en: [
    ['{} Driving Range', '{} Golf Club'],
    ['{} Rugby Ground', '{} RFC'],
    ['{} School Fields', '{} Grammar School'],
    ['{} Cricket Ground', '{} Cricket Club'],
    ['{} Memorial Park', '{} Parks Department'],
    ['{} Business Park', 'Greenway Facilities'],
  ],
  fr: [
    ['Practice de {}', 'Golf de {}'],
    ['Stade de {}', 'Ville de {}'],
    ['Parc du Château, {}', 'Château de {}'],
    ['Hippodrome de {}', 'Société des Courses'],
  ],
  nl: [
    ['Driving Range {}', 'Golfclub {}'],
    ['Sportpark {}', 'Gemeente {}'],
    ['Stadspark {}', 'Groendienst {}'],
  ],
  de: [
    ['Driving Range {}', 'Golfclub {}'],
    ['Sportplatz {} Süd', 'SV {}'],
    ['Stadtpark {}', 'Gartenamt {}'],
    ['Klinikpark {}', 'Klinikum {}'],
  ],
  sv: [
    ['{} Driving Range', '{} Golfklubb'],
    ['{} Idrottsplats', '{} kommun'],
  ],
  da: [
    ['{} Driving Range', '{} Golfklub'],
    ['{} Stadion', '{} Idrætsforening'],
  ],
  no: [
    ['{} Driving Range', '{} Golfklubb'],
    ['{} idrettspark', '{} kommune'],
  ],
  es: [
    ['Campo de prácticas {}', 'Club de Golf {}'],
    ['Parque de {}', 'Ayuntamiento de {}'],
  ],
  it: [
    ['Campo pratica {}', 'Golf Club {}'],
    ['Parco di {}', 'Comune di {}'],
  ],
};

/** Towns with land around them, so that no robot ends up in the sea. */
const towns: readonly [string, number, number, Language][] = [
  ['Guildford', 51.24, -0.6, 'en'],
  ['Harrogate', 53.98, -1.55, 'en'],
  ['Cheltenham', 51.9, -2.06, 'en'],
  ['Shrewsbury', 52.7, -2.77, 'en'],
  ['Bedford', 52.13, -0.48, 'en'],
  ['Hereford', 52.06, -2.73, 'en'],
  ['Kilkenny', 52.65, -7.27, 'en'],
  ['Mullingar', 53.53, -7.36, 'en'],
  ['Dijon', 47.34, 5.05, 'fr'],
  ['Tours', 47.37, 0.72, 'fr'],
  ['Reims', 49.24, 4.05, 'fr'],
  ['Limoges', 45.85, 1.28, 'fr'],
  ['Nancy', 48.68, 6.16, 'fr'],
  ['Chartres', 48.44, 1.5, 'fr'],
  ['Namur', 50.45, 4.85, 'fr'],
  ['Sherbrooke', 45.39, -71.92, 'fr'],
  ['Leuven', 50.87, 4.68, 'nl'],
  ['Kortrijk', 50.82, 3.27, 'nl'],
  ['Apeldoorn', 52.2, 5.95, 'nl'],
  ['Breda', 51.58, 4.76, 'nl'],
  ['Göttingen', 51.54, 9.92, 'de'],
  ['Würzburg', 49.78, 9.97, 'de'],
  ['Kassel', 51.3, 9.47, 'de'],
  ['Freiburg', 48.0, 7.82, 'de'],
  ['Celle', 52.62, 10.06, 'de'],
  ['Weimar', 50.97, 11.32, 'de'],
  ['Linz', 48.28, 14.28, 'de'],
  ['Winterthur', 47.49, 8.74, 'de'],
  ['Linköping', 58.4, 15.6, 'sv'],
  ['Örebro', 59.26, 15.2, 'sv'],
  ['Viborg', 56.46, 9.38, 'da'],
  ['Herning', 56.13, 8.96, 'da'],
  ['Kongsberg', 59.67, 9.65, 'no'],
  ['Salamanca', 40.95, -5.66, 'es'],
  ['Vitoria', 42.84, -2.69, 'es'],
  ['Parma', 44.79, 10.34, 'it'],
  ['Arezzo', 43.45, 11.87, 'it'],
  ['Ann Arbor', 42.27, -83.75, 'en'],
  ['Columbus', 39.98, -83.03, 'en'],
  ['Lancaster', 40.03, -76.32, 'en'],
  ['Raleigh', 35.8, -78.66, 'en'],
  ['Nashville', 36.11, -86.8, 'en'],
  ['Boulder', 40.02, -105.25, 'en'],
  ['Boise', 43.6, -116.23, 'en'],
  ['Scottsdale', 33.52, -111.91, 'en'],
  ['Overland Park', 38.96, -94.68, 'en'],
  ['Greenville', 34.84, -82.37, 'en'],
  ['Guelph', 43.54, -80.25, 'en'],
  ['Red Deer', 52.26, -113.82, 'en'],
  ['Saskatoon', 52.11, -106.65, 'en'],
];

/** One more ground somewhere around one of the towns. */
export function makeSite(random: Random): Site {
  const [town, latitude, longitude, language] = random.pick(towns);
  const kinds = grounds[language];
  // This one index settles name, customer and range together. It runs from 0 to 5 for English but
  // only from 0 to 1 for Swedish, and 0 is the range.
  const kind = random.whole(0, kinds.length - 1);
  // Moves a coordinate by at most the reach to either side and rounds it to five decimals. For
  // Celle, 52.62 and a draw of 0.0123456 give 52.63235. toFixed returns a text, hence the Number
  // around it.
  const near = (degrees: number, reach: number) =>
    Number((degrees + random.between(-reach, reach)).toFixed(5));
  // A text pattern makes replace fill only the first "{}", so none may hold two. Those without
  // one, such as 'Greenway Facilities', stay as they are.
  const [name, customer] = kinds[kind].map((pattern) => pattern.replace('{}', town));
  // In latitude 0.04 degrees is about 4.4 km. In longitude 0.05 degrees is some 3.4 km at 52°
  // north and more towards the equator. A wider reach could leave the land around the town.
  return {
    name,
    customer,
    town,
    latitude: near(latitude, 0.04),
    longitude: near(longitude, 0.05),
    range: kind === 0,
  };
}
