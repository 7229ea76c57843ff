/** The same without marks in the text, which people select and copy. */
export const leftToRight = (text: string): object => ({ children: text, dir: 'ltr' });
