import { useCallback, useEffect } from 'react';
import { onAppStateChange } from '@/platform/window/appState';
import { useWorkspace } from '@/server/useWorkspace';
import { loadDraftMessage, readQuoteDraft, saveDraftMessage } from '@/services/messages/sending/drafts';
import { useMessageAction, useMessageActionStore } from '../room/messageActionStore';
import { useRoomContext } from '../room/RoomContext';
import type { ComposerText } from './ComposerText';
import { useFocused } from './composerStore';

const SAVE_INTERVAL = 3000;

/**
 * Puts back what was left unsent, and keeps what is being written. A text that is being edited is no draft: what was
 * written before stays stored meanwhile. The returned function saves at once.
 */
export function useAutoSaveDraft(text: ComposerText): () => void {
	const { rid, tmid, sharing, setQuotesAndText } = useRoomContext();
	const { database } = useWorkspace();
	const actions = useMessageActionStore();
	const action = useMessageAction();
	const focused = useFocused();
	const isEditing = action?.kind === 'edit';

	useEffect(() => {
		// What was begun in the room is no caption of a file.
		if (sharing || isEditing || text.draft !== undefined) return;
		let isWanted = true;
		void loadDraftMessage(rid, tmid, database).then(draft => {
			if (!isWanted) return;
			text.draft = draft;
			if (!draft) return;
			// What the user was quick to write comes behind it.
			const withDraft = (before: string) => [before, text.entry.text].filter(Boolean).join('\n');
			const quoting = readQuoteDraft(draft);
			if (!quoting) return text.set(withDraft(draft));
			// The screen may have been opened to answer yet another message.
			const current = actions.getState().action;
			const quotes = new Set([...quoting.quotes, ...(current?.kind === 'quote' ? current.messageIds : [])]);
			setQuotesAndText?.(withDraft(quoting.msg), [...quotes]);
		});
		return () => {
			isWanted = false;
		};
	}, [sharing, isEditing, rid, tmid, text, actions, setQuotesAndText, database]);

	const save = useCallback(() => {
		if (sharing || isEditing || text.draft === undefined) return;
		const msg = text.trimmed;
		const draft = action?.kind === 'quote' ? JSON.stringify({ quotes: action.messageIds, msg }) : msg;
		if (draft === text.draft) return;
		text.draft = draft;
		void saveDraftMessage(rid, tmid, draft, database);
	}, [action, database, isEditing, rid, sharing, text, tmid]);

	useEffect(() => {
		save();
		const timer = focused ? setInterval(save, SAVE_INTERVAL) : undefined;
		// An app in the background may be ended at any time.
		const stopListening = onAppStateChange(save);
		return () => {
			stopListening();
			clearInterval(timer);
			save();
		};
	}, [focused, save]);

	return save;
}
