/** What the user does to a room from the list. The list changes once the workspace has agreed. */
import { copyFields } from '@/database/models/columns';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { isRead as isRoomRead } from '@/helpers/rooms';
import log, { events, logEvent } from '@/lib/log';
import { carriedOut } from '@/server/calls/reply';
import { hideRoom as askToHide, toggleFavorite, toggleReadStatus } from '@/server/calls/rooms';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { withoutReading } from '../messages/reading/readMessages';
import { keepDraftWithoutRow } from '../messages/sending/drafts';
import { announceHiding } from './announceRemoval';
import { tellUnlessGone } from './tellUnlessGone';

/** `favorite` is what the room is now. */
export async function toggleFav(rid: string, favorite: boolean): Promise<void> {
	logEvent(favorite ? events.RL_UNFAVORITE_CHANNEL : events.RL_FAVORITE_CHANNEL);
	const workspace = connectedWorkspace();
	await changeIfAgreed(rid, workspace, toggleFavorite(rid, !favorite, workspace), {
		change: row => row.update(() => copyFields(row, { f: !favorite })),
		isFulfilled: ({ f }) => !!f !== favorite
	});
}

/** `isRead` is what the room is now. */
export async function toggleRead(rid: string, isRead: boolean): Promise<void> {
	logEvent(isRead ? events.RL_UNREAD_CHANNEL : events.RL_READ_CHANNEL);
	const workspace = connectedWorkspace();
	const includesThreads = workspace.isAtLeast('5.4.0');
	const toggle = () => toggleReadStatus(isRead, rid, includesThreads, workspace);
	const answer = isRead ? withoutReading(rid, workspace, toggle) : toggle();
	await changeIfAgreed(rid, workspace, answer, {
		change: row =>
			row.update(() => copyFields(row, { alert: isRead, unread: 0, ...(includesThreads && { tunread: [] }) })),
		isFulfilled: room => isRoomRead(room) !== isRead
	});
}

export async function hideRoom(rid: string, type: string): Promise<void> {
	logEvent(events.RL_HIDE_CHANNEL);
	const workspace = connectedWorkspace();
	// Being read would bring it back.
	const answer = withoutReading(rid, workspace, () => askToHide(rid, type, workspace));
	await changeIfAgreed(rid, workspace, answer, {
		change: row => {
			announceHiding(rid);
			keepDraftWithoutRow(row, workspace.database);
			return row.destroyPermanently();
		}
	});
}

interface Wish {
	readonly change: (row: Subscription) => Promise<unknown>;
	/** Whether the room is as the user wants it. One that is gone always is. */
	readonly isFulfilled?: (room: Subscription) => boolean;
}

/** Tells of a failure, and never rejects. The user may be in another workspace by the time the answer comes. */
async function changeIfAgreed(
	rid: string,
	workspace: ConnectedWorkspace,
	answer: Promise<unknown>,
	{ change, isFulfilled }: Wish
): Promise<void> {
	const { database } = workspace;
	try {
		if (!(await carriedOut(answer))) return;
		await database.write(async () => change(await database.get(SUBSCRIPTIONS_TABLE).find(rid)));
	} catch (error) {
		await tellUnlessGone(error, rid, workspace, { isFulfilled }).catch(log);
	}
}
