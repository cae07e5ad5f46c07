/** Runs one step of several; a failure inside says in which one it happened. */
export function step(label: string, run: () => void): void {
  try {
    run();
  } catch (error) {
    throw new Error(label + String(error), { cause: error });
  }
}
