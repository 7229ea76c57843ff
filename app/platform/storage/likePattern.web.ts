/** How many places of a LIKE pattern a character fills: as many as in a string, which are two for an emoji. */
export const placesOf = (character: string): number => character.length;
