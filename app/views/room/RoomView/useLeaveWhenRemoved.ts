import { type RefObject, useEffect } from 'react';
import type { MessageComposerHandle } from '@/containers/MessageComposer';
import { useMasterDetail } from '@/helpers/masterDetail';
import { getRoomTitle, isInviteSubscription } from '@/helpers/rooms';
import { copyButton } from '@/helpers/unsentText';
import i18n from '@/i18n';
import { leaveThen } from '@/lib/navigation/leaveGuard';
import { NavigationService, ROOM, resetStack, useAppNavigation } from '@/lib/navigation/navigationService';
import { alert } from '@/platform/window/alert';
import { useWorkspace } from '@/server/useWorkspace';
import { loadDraftMessage } from '@/services/messages/drafts';
import { onRoomGone } from '@/services/rooms/announceRemoval';
import { SubscriptionType } from '@/store/enums';
import type { Room } from './useRoom';

/** What is being written in the threads that are open: they go with their room. */
const openThreads = new Set<{ readonly rid: string; readonly getText: () => string }>();

/**
 * Closes the room when the user has lost it, and tells them why. Its threads and all else that lies above it close with it.
 * Who is in another part of the app by then stays there.
 */
export function useLeaveWhenRemoved(
	room: Room,
	composer: RefObject<MessageComposerHandle | null>,
	tmid?: string
): void {
	const { database } = useWorkspace();
	const isMasterDetail = useMasterDetail();
	const navigation = useAppNavigation();
	useEffect(() => {
		if (tmid) {
			const thread = { rid: room.rid, getText: () => composer.current?.getText() ?? '' };
			openThreads.add(thread);
			return () => void openThreads.delete(thread);
		}
		const close = () => {
			const stack = navigation.getState();
			resetStack(stack, isMasterDetail ? [{ name: ROOM }] : stack.routes.slice(0, 1));
		};
		return onRoomGone((rid, isOwnWish) => {
			if (rid !== room.rid) return;
			// The composer may have gone already, and has left its text as a draft then.
			const typed = composer.current?.getText();
			const replies = [...openThreads].filter(thread => thread.rid === rid).map(({ getText }) => getText());
			leaveThen(() => NavigationService.popTo('DrawerNavigator'), close);
			// Who has turned down an invitation knows.
			if (isOwnWish || room.t === SubscriptionType.OMNICHANNEL || isInviteSubscription(room)) return;
			const message = i18n.t('You_were_removed_from_channel', { channel: getRoomTitle(room) });
			void loadDraftMessage(rid, undefined, database).then(draft => {
				const text = [typed || draft, ...replies].filter(words => words.trim()).join('\n\n');
				const buttons = [{ text: 'OK' }, ...(text ? [copyButton(text)] : [])];
				alert(i18n.t('Oops'), message, buttons, { cancelable: true });
			});
		});
	}, [room, composer, tmid, database, isMasterDetail, navigation]);
}
