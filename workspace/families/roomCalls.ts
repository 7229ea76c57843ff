/** Calls about one room: they find it, test the right to see it, and hand it on. */
import { visibleRoom } from '../records/access';
import type { Room, RoomType } from '../records/rooms';
import { type RawReply, type RestCall, type RestHandler, type SignedIn, signedIn } from '../server/family';
import { text } from '../server/given';
import { Refusal } from '../server/refusal';

export type RoomCall = SignedIn<RestCall> & { room: Room };
type RoomHandler = (call: RoomCall) => Record<string, unknown> | RawReply;

const KINDS: Readonly<Record<string, readonly RoomType[]>> = { channels: ['c', 'l'], groups: ['p'], im: ['d'] };

/** The room that the field names. */
export function withRoom(handler: RoomHandler, field = 'roomId'): RestHandler {
	return signedIn(call => handler({ ...call, room: visibleRoom(call.records, call.person, text(call.given, field)) }));
}

/** The same call under the path of each kind of room: "channels.history", "groups.history", "im.history". */
export function forEachKind(verb: 'GET' | 'POST', operation: string, handler: RoomHandler) {
	const routes = Object.entries(KINDS).map(([kind, types]): [string, RestHandler] => [
		`${verb} ${kind}.${operation}`,
		withRoom(call => {
			if (types.includes(call.room.t)) return handler(call);
			throw new Refusal('error-room-not-found', `The required "roomId" param does not match any of the ${kind}`);
		})
	]);
	return Object.fromEntries(routes);
}
