/** Texts as apps send them, for the stories of their blocks. */
export const plain = (text: string) => ({ type: 'plain_text', text });
export const withEmoji = (text: string) => ({ ...plain(text), emoji: true });
export const markdown = (text: string) => ({ type: 'mrkdwn', text });
