/** What has been read: by the user, and by everybody else. */

import { Q } from '@nozbe/watermelondb';
import { changeRow } from '@/database/changeRow';
import { findOrNull } from '@/database/lookups/findOrNull';
import { copyFields } from '@/database/models/columns';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { writeChanges } from '@/database/writeChanges';
import { isUnreadable } from '@/encryption/roomWarnings';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { isRoomCovered } from '@/lib/navigation/navigationService';
import { timeOf, toTime } from '@/lib/time';
import { markAsUnread } from '@/server/calls/messages';
import { carriedOut } from '@/server/calls/reply';
import { getRoomInfo, toggleReadStatus } from '@/server/calls/rooms';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { keptFor } from '@/server/keptFor';
import { toCallFailure } from '@/store/callFailure';
import { store } from '@/store/holder';
import { goingOn } from '../session/goingOn';
import { knownServerTime } from '../session/serverClock';
import { messagesStatus } from './status';
import { isSeen } from './whenSeen';

/** In a room where more and more comes in, its workspace is told no more often. */
const TELLING_INTERVAL = 6000;
const READING = 'subscriptions.read';

/** What the workspace tells of a room is stored a moment later. */
const TOLD_BY = 2000;

interface Telling {
	readonly begun: number;
	/** Resolves once the workspace has been told, or couldn't be for now. */
	readonly attempt: Promise<void>;
	/** The workspace has been told, or has refused to hear it. */
	isOver?: true;
	/** Another one follows. */
	next?: ReturnType<typeof setTimeout>;
	stop(): void;
}

/** By room. */
const tellingsTo = keptFor(() => new Map<string, Telling>());

/** The rooms that the user wants to find unread, although their screens may still be open. */
const keptUnreadIn = keptFor(() => new Set<string>());

/** The user has seen the room's newest messages, unless another screen lies above them. Never rejects. */
export async function readMessages(rid: string, workspace: ConnectedWorkspace): Promise<void> {
	if (!(await findReadable(rid, workspace).catch(log))) return;
	if (keptUnreadIn(workspace).has(rid) || isRoomCovered(rid)) return;
	const last = tellingsTo(workspace).get(rid);
	const wait = last ? last.begun + TELLING_INTERVAL - performance.now() : 0;
	if (last && wait > 0) {
		last.next ??= setTimeout(() => tellLater(rid, workspace), wait);
		return showRead(rid, workspace).catch(log);
	}
	await tell(rid, workspace).attempt;
}

/**
 * The user leaves the room or the app, and what they have read until now is told at once: a device in a pocket would get
 * round to it only when it is taken out again.
 */
export function finishReading(rid: string, workspace: ConnectedWorkspace): void {
	if (tellingsTo(workspace).get(rid)?.next) tellLater(rid, workspace);
}

const isLookedAt = (rid: string): boolean =>
	store.getState().room.subscribedRoom === rid && !isRoomCovered(rid) && isSeen();

/** The workspace will be told that the user has seen what it still counts as unread. */
export function isBeingRead(rid: string, workspace: ConnectedWorkspace): boolean {
	const telling = tellingsTo(workspace).get(rid);
	return !!telling && (!!telling.next || !telling.isOver) && isLookedAt(rid);
}

/** Whoever has left the room or the app meanwhile has seen nothing of what has come in since. */
function tellLater(rid: string, workspace: ConnectedWorkspace): void {
	tell(rid, workspace, isLookedAt(rid) ? undefined : ALL_READ);
}

/**
 * Tries until the workspace has answered, also when the user has left the room.
 * @param seen The room's counters when it was read. Else it is read now.
 */
function tell(rid: string, workspace: ConnectedWorkspace, seen?: Counters): Telling {
	forgetTelling(rid, workspace);
	const newest = timeOfNewest(rid, workspace);
	let stop = () => {};
	const attempt = new Promise<void>(resolve => {
		let before = seen;
		let login: AbortSignal | undefined;
		let isPrompt = true;
		stop = workspace.catchUps.follow(async signal => {
			try {
				const room = await findReadable(rid, workspace);
				before ??= room ? countersOf(room) : undefined;
				login ??= signal;
				const { ddp, pauses } = workspace.client;
				// Whoever goes on to another workspace has closed the connection themselves.
				isPrompt &&= signal === login && (ddp.connected || !workspace.isCurrent());
				isPrompt &&= pauses.endOf(READING) <= performance.now();
				await pauses.over(READING, signal);
				// After a wait the counters may know nothing yet of what is new, or only now count what has been seen.
				const isAllSeen = isPrompt ? isAsBefore(room, before) : await isNewest(await newest, rid, workspace);
				// What has come in meanwhile brings a reading of its own, if the user is still there.
				if (room && isAllSeen) {
					const { lastMessage } = room;
					await markRoomRead(room, workspace);
					const told = knownServerTime(workspace.server) ?? Date.now();
					const seen = { id: lastMessage?._id, until: await newest, told };
					const isLeft = () => tellingsTo(workspace).get(rid)?.attempt === attempt && !isLookedAt(rid);
					if (workspace.isCurrent() && isLeft()) {
						workspace.later(TOLD_BY, () => isLeft() && keepUnseen(room, seen, workspace).catch(log));
					}
				}
			} catch (error) {
				const { status } = toCallFailure(error);
				if (status === undefined || status === 429) {
					isPrompt = false;
					throw error;
				}
				log(error);
			} finally {
				resolve();
			}
			telling.isOver = true;
			stop();
		});
	});
	const telling: Telling = { begun: performance.now(), attempt, stop };
	tellingsTo(workspace).set(rid, telling);
	return telling;
}

/** Of the messages that have come here from the workspace. Never rejects. */
async function timeOfNewest(rid: string, { database }: ConnectedWorkspace): Promise<number> {
	const isConfirmed = Q.or(Q.where('status', null), Q.where('status', messagesStatus.SENT));
	const newest = database
		.get(MESSAGES_TABLE)
		.query(Q.where('rid', rid), isConfirmed, Q.sortBy('ts', Q.desc), Q.take(1));
	const [message] = (await newest.fetch().catch(log)) ?? [];
	return timeOf(message);
}

/**
 * The workspace marks all as read that has come in by the time it hears of the reading. On a slow network that may be more
 * than the user has seen before they left. What has come in since was read on another device.
 */
async function keepUnseen(
	{ lastMessage, alert }: Subscription,
	seen: { readonly id?: string; readonly until: number; readonly told: number },
	workspace: ConnectedWorkspace
): Promise<void> {
	const { _id, ts, t, u } = lastMessage ?? {};
	const isSwept = toTime(ts) > seen.until && toTime(ts) <= seen.told;
	const isNews = _id && _id !== seen.id && isSwept && (!t || t === E2E_MESSAGE_TYPE);
	if (isNews && !alert && u?._id !== workspace.user.id) await markAsUnread({ messageId: _id }, workspace);
}

async function isNewest(time: number, rid: string, workspace: ConnectedWorkspace): Promise<boolean> {
	const { room } = await getRoomInfo(rid, workspace);
	return toTime(room?.lm) <= time;
}

/** Before the user marks the room as unread: what they have seen until now mustn't mark it as read again. */
export async function stopReading(rid: string, workspace: ConnectedWorkspace): Promise<void> {
	const telling = tellingsTo(workspace).get(rid);
	forgetTelling(rid, workspace);
	await telling?.attempt;
}

function forgetTelling(rid: string, workspace: ConnectedWorkspace): void {
	const telling = tellingsTo(workspace).get(rid);
	telling?.stop();
	clearTimeout(telling?.next);
	tellingsTo(workspace).delete(rid);
}

/**
 * From this message on the room counts as unread, until it is opened anew: what its screen has seen meanwhile mustn't
 * mark it as read again. Rejects when the workspace refuses.
 */
export async function markUnreadFrom(
	message: { readonly id: string; readonly ts: Date },
	rid: string,
	workspace: ConnectedWorkspace
): Promise<void> {
	keptUnreadIn(workspace).add(rid);
	try {
		await stopReading(rid, workspace);
		const isDone = await carriedOut(markAsUnread({ messageId: message.id }, workspace));
		if (!isDone) throw new Error(i18n.t('Request_failed'));
	} catch (error) {
		keptUnreadIn(workspace).delete(rid);
		throw error;
	}
	await changeRow(workspace.database.get(SUBSCRIPTIONS_TABLE), rid, { ls: message.ts }).catch(log);
}

/** The room has been opened. */
export function forgetKeptUnread(rid: string, workspace: ConnectedWorkspace): void {
	keptUnreadIn(workspace).delete(rid);
	forgetTelling(rid, workspace);
}

async function markRoomRead(room: Subscription, workspace: ConnectedWorkspace): Promise<void> {
	const before = countersOf(room);
	await toggleReadStatus(false, room.rid, false, goingOn(workspace, { patience: 0 }));
	// What has come in since is counted by the workspace, which also tells of this reading itself.
	await showRead(room.rid, workspace, before);
}

/** Its counters go as long as they are those given. */
async function showRead(rid: string, workspace: ConnectedWorkspace, counters?: Counters): Promise<void> {
	await workspace.database.write(async () => {
		// The user may have left the room meanwhile.
		const room = await findReadable(rid, workspace);
		const read = isAsBefore(room, counters) && NOTHING_UNREAD;
		await room?.update(() => copyFields(room, { open: true, ...read }));
	});
}

export const NOTHING_UNREAD = { alert: false, unread: 0, userMentions: 0, groupMentions: 0 } as const;

/** Nobody has read what can't be decrypted. */
async function findReadable(rid: string, workspace: ConnectedWorkspace): Promise<Subscription | null> {
	const room = await findOrNull(workspace.database.get(SUBSCRIPTIONS_TABLE), rid);
	return room && !isUnreadable(room, workspace) ? room : null;
}

type Counters = ReturnType<typeof countersOf>;

const ALL_READ: Counters = [false, 0, 0, 0];

const countersOf = ({ alert, unread, userMentions, groupMentions }: Subscription) => [
	alert,
	unread,
	userMentions,
	groupMentions
];

const isAsBefore = (room: Subscription | null, counters?: Counters): boolean =>
	!room || !counters || countersOf(room).every((counter, index) => counter === counters[index]);

/** Everybody has read the room up to that time, in milliseconds. Never rejects: the marks come again. */
export async function markMessagesRead(
	{ rid, lastOpen }: { readonly rid: string; readonly lastOpen: number },
	{ database }: ConnectedWorkspace
): Promise<void> {
	try {
		const unread = database
			.get(MESSAGES_TABLE)
			.query(Q.where('rid', rid), Q.where('unread', true), Q.where('ts', Q.lte(lastOpen)));
		await writeChanges(database, async () => {
			const rows = await unread.fetch();
			return changes => {
				for (const row of rows) changes.update(row, () => copyFields(row, { unread: false }));
			};
		});
	} catch {
		// Nothing depends on them.
	}
}
