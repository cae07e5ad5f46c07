import type { RobotTask } from '@app/robot-link';
import { linesOf, matchesIn } from './tasks';

const task = (name: string, ...subtasks: RobotTask[]): RobotTask => ({
  name,
  state: 'run',
  subtasks,
});

const stack = task(
  'Gps Mission',
  task('GPS alarm', task('Wait Signal')),
  task('Drive'),
  task('Signal error'),
);

it('shows what each task consists of below it', () => {
  expect(linesOf(stack).split('\n')).toEqual([
    'Gps Mission (run) ',
    '     > GPS alarm (run) ',
    '         > Wait Signal (run) ',
    '     > Drive (run) ',
    '     > Signal error (run) ',
  ]);
});

it.each([
  ['OR', ['gps', 'error'], ['Gps Mission', 'Signal error', 'GPS alarm']],
  ['AND', ['SIGNAL', 'error'], ['Signal error']],
  ['OR', [], []],
  ['AND', [], ['Gps Mission', 'Signal error', 'Drive', 'GPS alarm', 'Wait Signal']],
  ['NOR', ['gps'], []],
])('names the tasks with %s of %j, the outermost first', (mode, texts, names) => {
  expect(matchesIn(stack, texts, mode)).toEqual(names);
});
