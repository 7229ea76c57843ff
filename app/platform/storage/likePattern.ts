/** How many places of a LIKE pattern a character fills: SQLite counts whole characters. */
export const placesOf = (_character: string): number => 1;
