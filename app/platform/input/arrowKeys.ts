/** Props for a view whose parts are reached by the arrow keys, `columns` in each row. A device finds its own way. */
export const movesByArrowKeys = (_columns: number): object => ({});
