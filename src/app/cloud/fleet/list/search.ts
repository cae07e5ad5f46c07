import { type FleetRobotItem, RobotType } from '@app/model';
import type { RobotTest } from './filter';

/** Words that stand for a flag of the robots, alone or within what was typed. */
const shortcuts: readonly [RegExp, keyof FleetRobotItem, boolean][] = [
  [/online/, 'IsOnline', true],
  [/offline/, 'IsOnline', false],
  [/^[^!]*rtk[^!]*$/, 'HasGpsRtk', true],
  [/!rtk/, 'HasGpsRtk', false],
  [/^[^!]*phone[^!]*$/, 'HasPhoneNumber', true],
  [/!phone/, 'HasPhoneNumber', false],
  [/^[^!]*favorites[^!]*$/, 'IsFavorite', true],
  [/!favorites/, 'IsFavorite', false],
];

/** No word holds it, so a word is never found across two texts. */
const SEPARATOR = '\0';

const textsOf = (robot: FleetRobotItem): string =>
  [
    robot.CleanedName,
    robot.SerialNumber,
    robot.CurrentVersion,
    robot.Footprint,
    robot.Status,
    robot.Dealer,
  ]
    .join(SEPARATOR)
    .toLowerCase();

type WordTest = (robot: FleetRobotItem, texts: string) => boolean;

function wordTest(typed: string): WordTest {
  const word = typed.toLowerCase();
  if (word.length <= 1) return (_robot, texts) => !!word && texts.startsWith(word);

  const types = Object.values(RobotType).filter(
    (type) => typeof type === 'number' && RobotType[type].toLowerCase().includes(word),
  );
  const meant = shortcuts.filter(([pattern]) => pattern.test(word));
  return (robot, texts) =>
    texts.includes(word) ||
    String(robot.LastScore) === word ||
    types.includes(robot.RobotType) ||
    meant.some(([, flag, value]) => robot[flag] === value);
}

/** A robot is found when it answers to every word. */
export function searchTest(words: readonly string[]): RobotTest {
  const tests = words.map(wordTest);
  return (robot) => {
    const texts = textsOf(robot);
    return tests.every((test) => test(robot, texts));
  };
}
