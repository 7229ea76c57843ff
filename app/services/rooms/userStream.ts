/** What the workspace tells the signed-in user as it happens: about their rooms, their account, and for them alone. */
import * as v from 'valibot';
import { Encryption } from '@/encryption/Encryption';
import log from '@/lib/log';
import { serverMessage } from '@/server/calls/messages';
import { serverRoom, serverSubscription } from '@/server/calls/rooms';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import type { StreamHandle } from '@/server/sdk/driver';
import { hearEvents, type StreamEvents, streamEvent, subscribeToEvents } from '@/server/streamEvents';
import { handleVideoConfIncomingWebsocketMessages } from '@/store/actions/videoConf';
import { store } from '@/store/holder';
import { videoConfMessage } from '@/store/types';
import { handlePayloadUserInteraction, serverInteraction } from '@/ui-kit/interactions';
import { messageNotification } from './inAppNotification';
import { handleUserData, notify, storeMessageToUser, userData } from './userStreamEvents';
import { UserStreamRooms } from './userStreamRooms';

/** There as long as the stream is followed. */
let roomsSubscription: { readonly rooms: UserStreamRooms; readonly listening: StreamHandle } | null = null;

/** Follows the connected workspace until `unsubscribeRooms`. After a reconnect the client subscribes anew by itself. */
export async function subscribeRooms(workspace: ConnectedWorkspace): Promise<void> {
	// A second call does nothing while a stream is followed, even for another workspace:
	// `unsubscribeRooms` has to come first.
	if (roomsSubscription) return;
	try {
		const { client, user } = workspace;
		const { id: userId = '' } = user;
		const rooms = new UserStreamRooms(workspace);
		// Listening starts and the state is set before the request is awaited. Events that arrive
		// early are heard, and `expectRoomList` and `unsubscribeRooms` work while the request is
		// under way.
		roomsSubscription = { rooms, listening: hearEvents(client, userEvents, rooms, userId) };
		await subscribeToEvents(client, userEvents, rooms, userId);
	} catch (error) {
		// A failure is only logged, so callers needn't catch. The listener remains until
		// `unsubscribeRooms`.
		log(error);
	}
}

export function unsubscribeRooms(): void {
	// Stops what still waits to be stored as well as the listening. Does nothing when no stream is
	// followed, so it may be called twice.
	roomsSubscription?.rooms.stop();
	roomsSubscription?.listening.stop();
	roomsSubscription = null;
}

/** For a list of the user's rooms that is about to be fetched: where it is to be stored. */
export function expectRoomList(): Pick<UserStreamRooms, 'storeList'> {
	if (!roomsSubscription) throw new Error('Nobody follows the rooms');
	// To be called before the list is requested, so that `rooms` knows of it while changes keep
	// coming in. The same object then takes the result through `storeList`.
	roomsSubscription.rooms.expectList();
	return roomsSubscription.rooms;
}

/**
 * Loose tuples let further arguments pass, so an event that gains one is still understood.
 */
const changedSubscription = v.looseTuple([v.string(), serverSubscription]);
const changedRoom = v.looseTuple([v.string(), serverRoom]);
const keyRequest = v.looseTuple([v.string(), v.string()]);
/**
 * The second part may be missing, as some events carry everything in the first; `params` is
 * undefined then.
 */
const conferenceEvent = v.looseTuple([videoConfMessage, v.unknown()]);

/**
 * Handlers get the checked arguments and the `UserStreamRooms` given to `hearEvents`. Those that
 * need the workspace take it from there, so this table holds no state and serves any session.
 */
const userEvents: StreamEvents<UserStreamRooms> = {
	stream: 'stream-notify-user',
	events: {
		userData: streamEvent(v.looseTuple([userData]), ([change]) => handleUserData(change)),
		'subscriptions-changed': streamEvent(changedSubscription, ([action, subscription], rooms) =>
			action === 'removed' ? rooms.remove(subscription) : rooms.changeSubscription(subscription)
		),
		'rooms-changed': streamEvent(changedRoom, ([action, room], rooms) => {
			// A removed room is left to `subscriptions-changed`, whose own `removed` takes the row
			// away.
			if (action !== 'removed') rooms.changeRoom(room);
		}),
		message: streamEvent(v.looseTuple([serverMessage]), ([message], { workspace }) =>
			storeMessageToUser(message, workspace)
		),
		notification: streamEvent(v.looseTuple([messageNotification]), ([notification], { workspace }) =>
			notify(notification, workspace)
		),
		e2ekeyRequest: streamEvent(keyRequest, ([rid, keyID]) => Encryption.provideRoomKeyToUser(keyID, rid)),
		uiInteraction: streamEvent(v.looseTuple([serverInteraction]), ([interaction]) =>
			handlePayloadUserInteraction(interaction.type, interaction)
		),
		'video-conference': streamEvent(conferenceEvent, ([action, params]) =>
			store.dispatch(handleVideoConfIncomingWebsocketMessages({ action, params }))
		)
	}
};
