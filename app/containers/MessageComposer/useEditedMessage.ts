import { useEffect } from 'react';
import { getMessageById } from '@/database/lookups/messages';
import { tellUnsentText } from '@/helpers/unsentText';
import { Sdk } from '@/server/service';
import { useWorkspace } from '@/server/useWorkspace';
import { changedMessages } from '@/services/messages/sending/outbox';
import { keepBegun } from '../keepBegun';
import { useMessageAction, useMessageActionStore } from '../room/messageActionStore';
import { useRoomContext } from '../room/RoomContext';
import { ALT_TEXT_VERSION } from '../room/useAltTextSupported';
import type { ComposerText } from './ComposerText';

/** While a message is edited its text stands in the field; afterwards what was there before comes back. */
export function useEditedMessage(text: ComposerText, focus: () => void): void {
	const { sharing, tmid } = useRoomContext();
	const { database } = useWorkspace();
	const action = useMessageAction();
	const store = useMessageActionStore();
	const editedId = !sharing && action?.kind === 'edit' ? action.messageId : undefined;

	useEffect(() => {
		if (!editedId) return;
		let original = '';
		const release = keepBegun(
			() => text.entry.text !== original,
			() => text.entry.text
		);
		const before = text.entry;
		let isWanted = true;
		text.set('');
		focus();
		const known = store.getState().action;
		const begun = known?.kind === 'edit' ? known.text : undefined;
		let isFilled = begun !== undefined;
		if (begun !== undefined) text.set(begun);
		else
			void getMessageById(editedId, tmid, database).then(message => {
				if (!message || !isWanted) return;
				// Who corrects their correction goes on from that, though the workspace hasn't got it yet. And they may be quicker
				// than the database, and go on behind the message.
				const underway = changedMessages.find(database, editedId)?.msg;
				original = underway || message.msg || describedFile(message.attachments);
				text.set(original + text.entry.text);
				isFilled = true;
			});
		return () => {
			isWanted = false;
			const { action: current, actions } = store.getState();
			// The composer goes away for a moment, as when the room may not be written in: the edit waits for it.
			const isGoingOn = current?.kind === 'edit' && current.messageId === editedId;
			if (isGoingOn && isFilled) actions.startEditing(editedId, text.entry.text);
			// A refused edit comes back while the menu of another message is open, from which the next edit or a quote follows.
			else if (current && begun !== undefined) tellUnsentText(text.entry.text, '');
			text.set(before.text, before.selection);
			release();
		};
	}, [database, editedId, focus, store, text, tmid]);
}

function describedFile(attachments?: readonly { description?: string }[] | null): string {
	return (!Sdk.isAtLeast(ALT_TEXT_VERSION) && attachments?.[0]?.description) || '';
}
