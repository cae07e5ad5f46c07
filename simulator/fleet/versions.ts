/** The software versions on offer, oldest first; the last entry stands for "leave it as it is". */
export const versions = ['4.6.8', '4.9.2', '5.1.4', '5.2.0', '5.2.1', 'NO_UPDATE'];

/** Robots take their version from their group unless they have one of their own. */
export const group = { Name: 'Stable 2027', wanted: '5.2.1', beta: '5.3.0-beta2' };
