import { resetE2EKey } from '@/server/calls/encryption';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { roomsRequest } from '@/store/actions/rooms';
import { store } from '@/store/holder';
import { unsubscribeRooms } from '../rooms/userStream';

/**
 * The workspace forgets the user's encryption keys, and everything encrypted with them is lost to the user. Answers whether
 * it has: then the user has to sign out, and begins anew. Until that is known nobody follows the rooms, whose keys are about
 * to go.
 */
export async function e2eResetOwnKey(): Promise<boolean> {
	unsubscribeRooms();
	let isDone = false;
	try {
		isDone = (await resetE2EKey(connectedWorkspace())).success === true;
		return isDone;
	} finally {
		if (!isDone) store.dispatch(roomsRequest());
	}
}
