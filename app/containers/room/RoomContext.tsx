/** What a screen gives to everything that it draws inside a room, the composer above all. */
import { createContext, type ReactNode, useContext, useState } from 'react';
import { shallow } from 'zustand/shallow';
import type { RoomFields } from '@/database/models/workspace/Subscription';
import { MessageActionProvider, type MessageActionStore } from './messageActionStore';

/** The room as far as the composer names it: its row, or what is known of it before the row is found. */
type ContextRoom = RoomFields<'rid' | 't' | 'name' | 'fname' | 'prid'>;

export interface EditRequest {
	readonly id: string;
	readonly msg: string;
	readonly rid: string;
}

/** Each may be absent: the screen that shares files gives only some. */
export interface ComposerHandlers {
	editCancel?(): void;
	/** Rejects when the edit is refused; the composer then gives the text back. */
	editRequest?(message: EditRequest): Promise<unknown>;
	onRemoveQuoteMessage?(messageId: string): void;
	onSendMessage?(text?: string, alsoSendToChannel?: boolean): void;
	setQuotesAndText?(text: string, messageIds: readonly string[]): void;
	getText?(): string | undefined;
	updateAutocompleteVisible?(isVisible: boolean): void;
}

export interface RoomContextValue extends ComposerHandlers {
	readonly rid?: string;
	/** The letter of the room's type. */
	readonly t?: string;
	/** The thread that the screen shows. */
	readonly tmid?: string;
	readonly room?: ContextRoom;
	/** Files from another app are being captioned. */
	readonly sharing?: boolean;
	readonly isAutocompleteVisible?: boolean;
}

export const RoomContext = createContext<RoomContextValue>({});

export const useRoomContext = (): RoomContextValue => useContext(RoomContext);

interface RoomProvidersProps extends RoomContextValue {
	store: MessageActionStore;
	children: ReactNode;
}

export function RoomProviders({ store, children, ...value }: RoomProvidersProps) {
	const [context, setContext] = useState(value);
	// One value for as long as no field changes, so that its readers aren't drawn with every redraw of the screen.
	if (!shallow(context, value)) setContext(value);
	return (
		<MessageActionProvider store={store}>
			<RoomContext value={context}>{children}</RoomContext>
		</MessageActionProvider>
	);
}
