import { createContext, useContext } from 'react';
import type { StyleProp, TextStyle } from 'react-native';

/** Somebody, or a team, that the workspace has found for a mention. */
export interface MentionedUser {
	readonly _id: string;
	readonly username?: string;
	readonly name?: string;
	readonly type?: string;
}

export interface MentionedRoom {
	readonly _id: string;
	readonly name?: string;
}

export interface RoomInfoTarget {
	readonly t: string;
	readonly rid: string;
	readonly itsMe?: boolean;
}

/** What the parts of a message's text need to know about the message. */
export interface MarkdownContextValue {
	readonly mentions?: readonly MentionedUser[] | null;
	readonly channels?: readonly MentionedRoom[] | null;
	readonly useRealName?: boolean;
	/** The signed-in user's. */
	readonly username?: string;
	readonly navToRoomInfo?: (target: RoomInfoTarget) => void;
	readonly onLinkPress?: (url: string) => void;
	/** Lies over the style of all text. */
	readonly textStyle?: StyleProp<TextStyle>;
}

export const MarkdownContext = createContext<MarkdownContextValue>({
	mentions: [],
	channels: [],
	useRealName: false,
	username: '',
	navToRoomInfo: () => undefined
});

/** The context as it is, or as a part of the text hands it on. A text style is laid over the one that holds already. */
export function useMarkdownContext(overrides?: MarkdownContextValue): MarkdownContextValue {
	const context = useContext(MarkdownContext);
	if (!overrides) return context;
	const { textStyle } = overrides;
	return {
		...context,
		...overrides,
		...(context.textStyle && textStyle && { textStyle: [context.textStyle, textStyle].flat() })
	};
}
