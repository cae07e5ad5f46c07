/** One of the rising bars of a speed gauge; it is lit from its threshold on. */
export interface SpeedSlot {
  id: number;
  width: number;
  height: number;
  color: string;
  threshold: number;
}

const count = 20;

/** From calm to alarming, each with the first slot that has it. */
const colors: [from: number, color: string][] = [
  [19, '#e2062c'],
  [18, '#e3664b'],
  [10, '#3aac8e'],
  [0, '#7fb3a5'],
];

export function speedSlots(width: number, height: number): SpeedSlot[] {
  return Array.from({ length: count }, (_, id) => {
    // The first two are lit together: the slowest move already shows.
    const threshold = (id || 1) / count;
    return {
      id,
      width: Math.floor(width / (count - 1)),
      height: Math.min(height, Math.max(8, (threshold ** 3 + 0.25) * height)),
      color: colors.find(([from]) => id >= from)![1],
      threshold,
    };
  });
}
