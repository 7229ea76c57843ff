/*
 * Carries out a pick by its kind: a previewed command is executed, the entry for no canned
 * responses opens their screen, and others complete the word in the field. The list is closed
 * after each of these, while a loading entry or an incomplete preview does nothing.
 */
import { failureText, tellFailure } from '@/helpers/alerts';
import { tellUnsentText } from '@/helpers/unsentText';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import log from '@/lib/log';
import { executeCommandPreview } from '@/server/calls/messages';
import { untilListening } from '@/server/loginReady';
import { useWorkspace } from '@/server/useWorkspace';
import { generateTriggerId } from '@/ui-kit/interactions';
import { useRoomContext } from '../room/RoomContext';
import { type AutocompleteEntry, complete, NO_AUTOCOMPLETE, NO_CANNED_RESPONSES } from './autocomplete';
import type { ComposerText } from './ComposerText';
import { useMessageComposerApi } from './composerStore';
import { findCommand } from './findCommand';

/** What a pick from the list of completions does. */
export function useAutocompletePick(text: ComposerText, focus: () => void): (picked: AutocompleteEntry) => void {
	const { rid, tmid } = useRoomContext();
	const { setAutocompleteParams } = useMessageComposerApi();
	const workspace = useWorkspace();
	const openCannedResponses = useOpenScreen('CannedResponsesListView');

	return picked => {
		if (picked.type === 'loading') return;
		if (picked.type === '/preview') {
			const { text: command, params = '', preview } = picked;
			if (!rid || !command || !preview) return;
			// Must be read before the field is emptied below, since a failure gives this text
			// back.
			const typed = text.entry.text;
			const execute = async () => {
				const appId = (await findCommand(command, workspace.database))?.appId ?? undefined;
				const triggerId = generateTriggerId(appId);
				// A command with an appId is executed only once the client is listening; others
				// don't wait.
				if (appId) await untilListening(workspace.client);
				await executeCommandPreview(command, params, rid, preview, triggerId, tmid, workspace);
			};
			execute().catch(error => {
				// Putting the text back would overwrite what has been written since, or reach no
				// field at all, so here the user is told the text instead.
				if (text.trimmed || !text.field.current) {
					log(error);
					tellUnsentText(typed, failureText(error));
				} else {
					tellFailure(error);
					text.set(typed);
				}
			});
			// Runs without waiting for the command, so the user can write on at once.
			text.set('');
		} else if (picked.id === NO_CANNED_RESPONSES) {
			openCannedResponses?.({ rid });
		} else {
			text.edit(entry => complete(entry, picked));
			focus();
		}
		setAutocompleteParams(NO_AUTOCOMPLETE);
	};
}
