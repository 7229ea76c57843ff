/** The least height of the composer, of its input and of its groups of buttons. */
export const MIN_HEIGHT = 48;
/** Beyond this the input scrolls. */
export const MAX_HEIGHT = 200;
export const COMPOSER_INPUT_PLACEHOLDER_MAX_LENGTH = 30;

/** Two presses so soon after each other are meant as one. */
export const DOUBLE_PRESS = 500;

/** By this id the message list finds the composer, to hand it the focus of a hardware keyboard. */
export const MESSAGE_COMPOSER_EXIT_FOCUS_NATIVE_ID = 'message-composer-exit-focus';

/** What each text style puts on both sides of the selection. */
export const MARKDOWN_STYLES = { bold: '*', italic: '_', strike: '~', code: '`', 'code-block': '```' } as const;

export type MarkdownStyle = keyof typeof MARKDOWN_STYLES;
