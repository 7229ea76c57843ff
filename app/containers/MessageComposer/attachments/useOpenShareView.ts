import log from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { forgetFile } from '@/platform/files/files';
import type { PickedFile } from '@/platform/files/pickerTypes';
import { useMessageActionStore } from '../../room/messageActionStore';
import { useRoomContext } from '../../room/RoomContext';

/** Lends the screen what stands in the composer, and takes it back when the user comes back without having sent it. */
export function useOpenShareView(): (attachments: readonly PickedFile[]) => void {
	const navigation = useAppNavigation();
	const actions = useMessageActionStore();
	const { rid, tmid, getText, setQuotesAndText } = useRoomContext();

	return attachments => {
		if (!rid || !attachments.length) return;
		// The user has gone elsewhere while they were choosing.
		if (!navigation.isFocused()) {
			for (const { path } of attachments) forgetFile(path).catch(log);
			return;
		}
		navigation.navigate('ShareView', {
			rid,
			tmid,
			attachments,
			startShareView() {
				const { action } = actions.getState();
				// A message that is being edited stays where it is.
				if (action?.kind === 'edit') return { text: '', selectedMessages: [] };
				return { text: getText?.() ?? '', selectedMessages: action?.kind === 'quote' ? action.messageIds : [] };
			},
			finishShareView({ text, selectedMessages }) {
				if (actions.getState().action?.kind !== 'edit') setQuotesAndText?.(text, selectedMessages);
			}
		});
	};
}
