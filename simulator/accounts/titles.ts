/** Forms of address. The application offers the second one first. */
export const titles = [
  { Id: 1, Title: 'Mr' },
  { Id: 2, Title: 'Ms' },
  { Id: 3, Title: 'Mx' },
  { Id: 4, Title: 'Dr' },
];
