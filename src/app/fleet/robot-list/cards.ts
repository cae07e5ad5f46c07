/** A card and the row of the list that it shows. */
export interface Card {
  card: number;
  row: number;
}

/**
 * Gives each row from `first` on one of `count` cards. A row has the same card wherever the list stands, so a list that
 * moves by one row changes one card. The list of cards begins with the one of the row `start`.
 */
export function cardsFrom(first: number, count: number, start = first): Card[] {
  const round = first - (first % count);
  return Array.from({ length: count }, (_, place) => {
    const card = (start + place) % count;
    return { card, row: round + card + (round + card < first ? count : 0) };
  });
}
