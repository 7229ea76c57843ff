/** What the workspace tells the signed-in user as it happens: about their rooms, their account, and for them alone. */
import * as v from 'valibot';
import { Encryption } from '@/encryption/Encryption';
import log from '@/lib/log';
import { checkOrThrow } from '@/lib/schema';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { fromEJSON } from '@/server/ejson';
import { serverMessage } from '@/server/messages';
import { serverRoom, serverSubscription } from '@/server/rooms';
import type { Frame } from '@/server/sdk/frames';
import { Sdk } from '@/server/service';
import { handleVideoConfIncomingWebsocketMessages } from '@/store/actions/videoConf';
import { store } from '@/store/holder';
import { videoConfMessage } from '@/store/types';
import { messageNotification } from './inAppNotification';
import { handleUserData, notify, storeMessageToUser, userData } from './userStreamEvents';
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
			const [, event] = (fields?.eventName ?? '').split('/');
			return handle(event, fromEJSON(fields?.args), rooms);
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

const changedSubscription = v.looseTuple([v.string(), serverSubscription]);
const changedRoom = v.looseTuple([v.string(), serverRoom]);
const keyRequest = v.looseTuple([v.string(), v.string()]);
const conferenceEvent = v.looseTuple([videoConfMessage, v.unknown()]);

/** Other listeners take care of the signals of voice calls, which come here too. */
function handle(event: string | undefined, args: unknown, rooms: UserStreamRooms): unknown {
	switch (event) {
		case 'userData':
			return handleUserData(checkOrThrow(v.looseTuple([userData]), args, event)[0]);
		case 'subscriptions-changed': {
			const [action, subscription] = checkOrThrow(changedSubscription, args, event);
			return action === 'removed' ? rooms.remove(subscription) : rooms.changeSubscription(subscription);
		}
		case 'rooms-changed': {
			const [action, room] = checkOrThrow(changedRoom, args, event);
			return action !== 'removed' && rooms.changeRoom(room);
		}
		case 'message':
			return storeMessageToUser(checkOrThrow(v.looseTuple([serverMessage]), args, event)[0]);
		case 'notification':
			return notify(checkOrThrow(v.looseTuple([messageNotification]), args, event)[0]);
		case 'e2ekeyRequest': {
			const [rid, keyID] = checkOrThrow(keyRequest, args, event);
			return Encryption.provideRoomKeyToUser(keyID, rid);
		}
		case 'video-conference': {
			const [action, params] = checkOrThrow(conferenceEvent, args, event);
			return store.dispatch(handleVideoConfIncomingWebsocketMessages({ action, params }));
		}
		default:
			return undefined;
	}
}
