import { getLocalAnchorTs } from './history/chunks';
import { getMessageInfo } from './lookups';

/** What the room's screen jumps to a message by. */
export const RoomServices = {
	getMessageInfo,
	getLocalAnchorTs
};
