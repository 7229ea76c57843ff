/** Has a part of a text read from left to right, also within a text in Arabic. To be laid over its `Text`. */
export const leftToRight = (text: string): object => ({ children: `\u2066${text}\u2069` });
