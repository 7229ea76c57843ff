import { useEffect } from 'react';
import { getMessageById } from '@/database/lookups/messages';
import { tellUnsentText } from '@/helpers/unsentText';
import { keepLayout } from '@/lib/navigation/layouts';
import { Sdk } from '@/server/service';
import { useWorkspace } from '@/server/useWorkspace';
import { changedMessages } from '@/services/messages/sending/outbox';
import { useMessageAction, useMessageActionStore } from '../room/messageActionStore';
import { useRoomContext } from '../room/RoomContext';
import { ALT_TEXT_VERSION } from '../room/useAltTextSupported';
import type { ComposerText } from './ComposerText';
import { useBegun } from './composerStore';

/**
 * While a message is edited its text stands in the field; afterwards what was there before comes back. What has been
 * changed waits for the next composer when this one goes.
 */
export function useEditedMessage(text: ComposerText, focus: () => void): void {
	const { sharing, tmid } = useRoomContext();
	const { database } = useWorkspace();
	const action = useMessageAction();
	const store = useMessageActionStore();
	const begun = useBegun();
	const editedId = !sharing && action?.kind === 'edit' ? action.messageId : undefined;

	useEffect(() => {
		const { correction, actions } = begun.getState();
		if (!correction || store.getState().action) return;
		actions.keepCorrection(null);
		store.getState().actions.startEditing(correction.messageId, correction.text);
	}, [begun, store]);

	useEffect(() => {
		if (!editedId) return;
		const releaseLayout = keepLayout();
		const before = text.entry;
		let isWanted = true;
		text.set('');
		focus();
		const known = store.getState().action;
		const written = known?.kind === 'edit' ? known.text : undefined;
		/** What the user needn't write again; unknown until the message has been read. */
		let original = written === undefined ? undefined : '';
		const isChanged = () => original !== undefined && text.entry.text !== original;
		const { showCorrection, keepCorrection } = begun.getState().actions;
		showCorrection(() => (isChanged() ? text.entry.text : undefined));
		if (written !== undefined) text.set(written);
		else
			void getMessageById(editedId, tmid, database).then(message => {
				if (!message || !isWanted) return;
				// Who corrects their correction goes on from that, though the workspace hasn't got it yet. And they may be quicker
				// than the database, and go on behind the message.
				const underway = changedMessages.find(database, editedId)?.msg;
				original = underway || message.msg || describedFile(message.attachments);
				text.set(original + text.entry.text);
			});
		return () => {
			isWanted = false;
			showCorrection();
			const { action: current, actions } = store.getState();
			const isGoingOn = current?.kind === 'edit' && current.messageId === editedId;
			if (isGoingOn && isChanged()) {
				keepCorrection({ messageId: editedId, text: text.entry.text });
				actions.clear();
			}
			// A refused edit comes back while the menu of another message is open, from which the next edit or a quote follows.
			else if (current && !isGoingOn && written !== undefined) tellUnsentText(text.entry.text, '');
			text.set(before.text, before.selection);
			releaseLayout();
		};
	}, [begun, database, editedId, focus, store, text, tmid]);
}

function describedFile(attachments?: readonly { description?: string }[] | null): string {
	return (!Sdk.isAtLeast(ALT_TEXT_VERSION) && attachments?.[0]?.description) || '';
}
