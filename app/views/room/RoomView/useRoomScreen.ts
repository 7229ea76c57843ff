import { type RefObject, useRef, useState } from 'react';
import type { MessageComposerHandle } from '@/containers/MessageComposer';
import { createMessageActionStore, type MessageActionStore } from '@/containers/room/messageActionStore';
import { isInviteSubscription } from '@/helpers/rooms';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { useWorkspace } from '@/server/useWorkspace';
import type { OpenRoomParams } from '../params';
import type { MessageListHandle } from './MessageList';
import { type JumpCover, useJumpCover } from './subjects/useJumpCover';
import { type Room, useRoom } from './useRoom';
import { useRoomLoad } from './useRoomLoad';

/** What the subjects of an open room or thread share: each of them gets this, and nothing of another subject. */
export interface RoomScreen {
	readonly workspace: ConnectedWorkspace;
	readonly params: OpenRoomParams;
	readonly room: Room;
	readonly list: RefObject<MessageListHandle | null>;
	readonly composer: RefObject<MessageComposerHandle | null>;
	/** What the user is doing to messages that are there already. */
	readonly actionStore: MessageActionStore;
	readonly cover: JumpCover;
	/** All that can be had of the room or the thread for now is there. */
	readonly isComplete: boolean;
	/** The user has answered, so nothing above is unread any more. */
	forgetLastSeen(): void;
	/** Closes what lies over the list, and runs the action afterwards. */
	closeEmojiAndAction(action?: () => void): void;
}

export function useRoomScreen(params: OpenRoomParams) {
	const { rid, tmid, messageId } = params;
	const workspace = useWorkspace();
	const list = useRef<MessageListHandle>(null);
	const composer = useRef<MessageComposerHandle>(null);
	const [actionStore] = useState(() =>
		createMessageActionStore(messageId ? { kind: 'quote', messageIds: [messageId] } : null)
	);
	const cover = useJumpCover();
	const { room, joined, setJoined } = useRoom(params);
	const isInvitation = isInviteSubscription(room);
	const { loading, isComplete, lastSeen, setLastSeen } = useRoomLoad({
		rid,
		t: room.t,
		tmid,
		isInvitation,
		joined,
		list
	});

	const screen: RoomScreen = {
		workspace,
		params,
		room,
		list,
		composer,
		actionStore,
		cover,
		isComplete,
		forgetLastSeen: () => setLastSeen(null),
		closeEmojiAndAction(action) {
			if (composer.current) composer.current.closeEmojiKeyboardAndAction(action);
			else action?.();
		}
	};
	return { screen, room, joined, setJoined, loading, lastSeen, isInvitation };
}
