/** From an id to what the room's screen needs to open a room or jump to a message. */

import { getMessageById, getThreadMessageById } from '@/database/lookups/messages';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { RoomFields } from '@/database/models/workspace/Subscription';
import { getSingleMessage as askForMessage, type ServerMessage } from '@/server/calls/messages';
import { getRoomInfo as askForRoom } from '@/server/calls/rooms';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { untilSessionIsTakenUp } from '@/server/loginReady';
import { findGaps } from './history/gaps';

export interface MessageInfo {
	readonly id: string;
	readonly rid: string;
	/** The thread in which the message is a reply. */
	readonly tmid?: string | null;
	readonly msg?: string | null;
	readonly ts?: Date | string | number;
	/** The message isn't stored here. */
	readonly fromServer?: true;
	/** It is, but lies beyond a gap: nobody has told since what has become of it and its neighbours. */
	readonly isBeyondGap?: boolean;
}

/** Without the room that it belongs to (`prid`), a discussion shows its id for a name. */
interface RoomInfo extends RoomFields<'name' | 'fname' | 't' | 'prid'> {
	readonly rid: string;
}

/** Rejects when the workspace refuses the message or can't be asked. */
export async function getMessageInfo(messageId: string, workspace: ConnectedWorkspace): Promise<MessageInfo | null> {
	const { database } = workspace;
	const stored = await getMessageById(messageId, null, database);
	if (stored) {
		const { id, subscription, msg, ts } = stored;
		const rid = subscription.id ?? '';
		const isBeyondGap = (await findGaps(database, rid)).isMissing(ts.getTime());
		return { id, rid, tmid: 'tmid' in stored ? stored.tmid : undefined, msg, ts, isBeyondGap };
	}
	const reply = await getThreadMessageById(messageId, database);
	if (reply) {
		const { id, subscription, rid: tmid, msg, ts } = reply;
		return { id, rid: subscription.id ?? '', tmid, msg, ts };
	}
	// A notification opens its room before the login is done.
	await untilSessionIsTakenUp(workspace.client);
	const message = await getSingleMessage(messageId, workspace);
	if (!message) return null;
	const { _id: id, rid, tmid, msg, ts } = message;
	return { id, rid, tmid, msg, ts, fromServer: true };
}

export async function getRoomInfo(roomId: string, workspace: ConnectedWorkspace): Promise<RoomInfo | null> {
	const stored = await getSubscriptionByRoomId(roomId, workspace.database);
	if (stored) {
		const { rid, name, fname, t } = stored;
		return { rid, name, fname, t };
	}
	const { success, room } = await askForRoom(roomId, workspace);
	if (!success || !room) return null;
	const { name, fname, t, prid } = room;
	return { rid: roomId, name, fname, t, prid };
}

export async function getSingleMessage(messageId: string, workspace: ConnectedWorkspace): Promise<ServerMessage> {
	const { success, message } = await askForMessage(messageId, workspace);
	if (!success || !message) throw new Error('The workspace has no such message');
	return message;
}
