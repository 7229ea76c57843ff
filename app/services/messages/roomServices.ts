import { getLocalAnchorTs } from './chunks';
import { loadMessagesForRoom } from './history';
import { getMessageInfo } from './lookups';
import { loadMissedMessages } from './missedMessages';

/** What the room's screen opens a room with and jumps to a message by. */
export const RoomServices = {
	/** The room's type is given only for a room whose history has to be loaded, for the first time or anew. */
	getMessages: ({ rid, t }: { readonly rid: string; readonly t?: string }): Promise<void> =>
		t ? loadMessagesForRoom({ rid, t }) : loadMissedMessages({ rid }),
	getMessageInfo,
	getLocalAnchorTs
};
