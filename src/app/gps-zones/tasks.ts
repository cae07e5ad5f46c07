import type { RobotTask } from '@app/robot-link';

/** A line for each task, those that it consists of below it and further in. */
export function linesOf({ name, state, subtasks }: RobotTask, indent = ''): string {
  const own = `${indent && `${indent} > `}${name} (${state}) `;
  return [own, ...subtasks.map((task) => linesOf(task, `${indent}    `))].join('\n');
}

/** The names of the tasks that hold one of the texts, or with "AND" all of them; the outermost first. */
export function matchesIn(stack: RobotTask, texts: string[], mode: string): string[] {
  const names = new Set<string>();
  const collect = ({ name, subtasks }: RobotTask) => {
    subtasks.forEach(collect);
    const holds = (part: string) => name.toLowerCase().includes(part.toLowerCase());
    const isMatch = mode === 'AND' ? texts.every(holds) : mode === 'OR' && texts.some(holds);
    if (isMatch) names.add(name);
  };
  collect(stack);
  return [...names].reverse();
}
