/** What the workspace tells the signed-in user as it happens: about their rooms, their account, and for them alone. */
import log from '@/lib/log';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { fromEJSON } from '@/server/ejson';
import type { ServerMessage } from '@/server/messages';
import type { ServerRoom, ServerSubscription } from '@/server/rooms';
import type { Frame } from '@/server/sdk/frames';
import { Sdk } from '@/server/service';
import { handleVideoConfIncomingWebsocketMessages } from '@/store/actions/videoConf';
import { store } from '@/store/holder';
import type { VideoConfMessage } from '@/store/types';
import {
	handleUserData,
	type InAppNotificationEvent,
	notify,
	storeMessageToUser,
	type UserData
} from './userStreamEvents';
import { UserStreamRooms } from './userStreamRooms';

/** There as long as the stream is followed. */
let roomsSubscription: { readonly rooms: UserStreamRooms; stop(): void } | null = null;

/** Follows the connected workspace until `unsubscribeRooms`. After a reconnect the client subscribes anew by itself. */
export async function subscribeRooms(): Promise<void> {
	if (roomsSubscription) return;
	try {
		const { client, database } = connectedWorkspace();
		const rooms = new UserStreamRooms(database);
		const listening = client.onStreamData('stream-notify-user', ({ msg, fields }: Frame) => {
			if (msg === 'added' || Sdk.current !== client) return undefined;
			const [, event] = String(fields?.eventName).split('/');
			return handle(event, fromEJSON<unknown[]>(fields?.args ?? []), rooms);
		});
		roomsSubscription = {
			rooms,
			stop: () => {
				rooms.stop();
				listening.then(({ stop }) => stop(), log);
			}
		};
		await client.subscribeNotifyUser();
	} catch (error) {
		log(error);
	}
}

export function unsubscribeRooms(): void {
	roomsSubscription?.stop();
	roomsSubscription = null;
}

/** For a list of the user's rooms that is about to be fetched: where it is to be stored. */
export function expectRoomList(): Pick<UserStreamRooms, 'storeList'> {
	if (!roomsSubscription) throw new Error('Nobody follows the rooms');
	roomsSubscription.rooms.expectList();
	return roomsSubscription.rooms;
}

/** Other listeners take care of the signals of voice calls, which come here too. */
function handle(event: string | undefined, args: readonly unknown[], rooms: UserStreamRooms): unknown {
	switch (event) {
		case 'userData':
			return handleUserData(args[0] as UserData);
		case 'subscriptions-changed': {
			const [action, subscription] = args as [string, ServerSubscription];
			return action === 'removed' ? rooms.remove(subscription) : rooms.changeSubscription(subscription);
		}
		case 'rooms-changed': {
			const [action, room] = args as [string, ServerRoom];
			return action !== 'removed' && rooms.changeRoom(room);
		}
		case 'message':
			return storeMessageToUser(args[0] as ServerMessage);
		case 'notification':
			return notify(args[0] as InAppNotificationEvent);
		case 'video-conference':
			return store.dispatch(
				handleVideoConfIncomingWebsocketMessages({ action: args[0] as VideoConfMessage, params: args[1] })
			);
		default:
			return undefined;
	}
}
