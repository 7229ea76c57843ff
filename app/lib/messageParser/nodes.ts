/**
 * A message's text as a tree. The workspace sends such a tree with most messages; for the others, and for texts that
 * it knows nothing of, `parse` makes it here.
 */
export type Root = readonly Block[];

export type Block =
	| { readonly type: 'PARAGRAPH'; readonly value: readonly Inline[] }
	| { readonly type: 'HEADING'; readonly level: number; readonly value: readonly Inline[] }
	| { readonly type: 'QUOTE'; readonly value: readonly QuoteLine[] }
	| { readonly type: 'UNORDERED_LIST'; readonly value: readonly ListItem[] }
	| { readonly type: 'ORDERED_LIST'; readonly value: readonly NumberedItem[] }
	| { readonly type: 'TASKS'; readonly value: readonly Task[] }
	| { readonly type: 'CODE'; readonly value: readonly CodeLine[] }
	| { readonly type: 'KATEX'; readonly value: string }
	| { readonly type: 'BIG_EMOJI'; readonly value: readonly Emoji[] }
	| { readonly type: 'LINE_BREAK' };

export interface QuoteLine {
	readonly type: 'PARAGRAPH';
	readonly value: readonly Inline[];
}

export interface ListItem {
	readonly type?: 'LIST_ITEM';
	readonly value: readonly Inline[];
}

export interface NumberedItem extends ListItem {
	/** As the author wrote it: a list may begin anywhere. */
	readonly number: number;
}

export interface Task {
	readonly type?: 'TASK';
	readonly status: boolean;
	readonly value: readonly Inline[];
}

export interface CodeLine {
	readonly type: 'CODE_LINE';
	readonly value: PlainText;
}

export type Inline =
	| PlainText
	| Emphasis
	| Link
	| Image
	| Emoji
	| Timestamp
	| { readonly type: 'MENTION_USER' | 'MENTION_CHANNEL' | 'INLINE_CODE'; readonly value: PlainText }
	| { readonly type: 'INLINE_KATEX'; readonly value: string };

export interface PlainText {
	readonly type: 'PLAIN_TEXT';
	readonly value: string;
}

export interface Emphasis {
	readonly type: 'BOLD' | 'ITALIC' | 'STRIKE';
	readonly value: readonly Inline[];
}

export interface Link {
	readonly type: 'LINK';
	readonly value: { readonly src: PlainText; readonly label: Inline | readonly Inline[] };
}

export interface Image {
	readonly type: 'IMAGE';
	readonly value: { readonly src: PlainText };
}

export interface Emoji {
	readonly type: 'EMOJI';
	/** The characters themselves, where the author typed them. */
	readonly unicode?: string;
	/** The name, or the emoticon that the author typed. */
	readonly value?: PlainText;
	/** The emoji's name, without colons. */
	readonly shortCode?: string;
}

export interface Timestamp {
	readonly type: 'TIMESTAMP';
	/** Seconds or milliseconds since 1970, or an ISO date and time; then how to show it. */
	readonly value: { readonly timestamp: string; readonly format: string };
}

export const plainText = (value: string): PlainText => ({ type: 'PLAIN_TEXT', value });
