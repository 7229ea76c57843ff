/** What the user has read, and how its workspace hears of that. */

import { Q } from '@nozbe/watermelondb';
import { changeRow } from '@/database/changeRow';
import { findOrNull } from '@/database/lookups/findOrNull';
import { copyFields } from '@/database/models/columns';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { isUnreadable } from '@/encryption/roomWarnings';
import i18n from '@/i18n';
import log from '@/lib/log';
import { isRoomCovered } from '@/lib/navigation/navigationService';
import { timeOf, toTime } from '@/lib/time';
import { sleep } from '@/lib/waits/sleep';
import { markAsUnread } from '@/server/calls/messages';
import { carriedOut } from '@/server/calls/reply';
import { toggleReadStatus } from '@/server/calls/rooms';
import { askAboutRoom } from '@/server/calls/uploads';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { keptFor } from '@/server/keptFor';
import { isRefusal } from '@/store/callFailure';
import { goingOn, mayGoOn, sessionOfNow } from '../../session/goingOn';
import { knownServerTime } from '../../session/serverClock';
import { messagesStatus } from '../status';
import { keepUnseen, lastReading, TOLD_BY } from './keepUnseen';
import { isInSight } from './readingOlder';
import { isSeen } from './whenSeen';

/** In a room where more and more comes in, its workspace is told no more often. */
const TELLING_INTERVAL = 6000;
const READING = 'subscriptions.read';

const NEVER = Number.NEGATIVE_INFINITY;

/** How far a room has been read, and how its workspace hears of that. */
interface Reading {
	/**
	 * The time of the newest message that the user has seen here since they opened the room, once its messages have come. What
	 * is unread up to then, they have marked so since, perhaps on another device.
	 */
	seen?: number;
	telling?: Telling;
}

interface Telling {
	/** By the clock of `performance`, as all times of this device here. */
	readonly begun: number;
	/** Resolves once the workspace has been told, or couldn't be for now. */
	readonly attempt: Promise<void>;
	/** When the workspace had been told, or had refused to hear it. */
	over?: number;
	/** Another one follows. */
	next?: ReturnType<typeof setTimeout>;
	stop(): void;
}

/** By room. */
const readingsIn = keptFor(() => new Map<string, Reading>());

function readingOf(rid: string, workspace: ConnectedWorkspace): Reading {
	const readings = readingsIn(workspace);
	const reading = readings.get(rid) ?? {};
	readings.set(rid, reading);
	return reading;
}

/** The user has seen the room's newest messages, unless another screen lies above them. Never rejects. */
export async function readMessages(rid: string, workspace: ConnectedWorkspace): Promise<void> {
	if (isRoomCovered(rid) || !(await findReadable(rid, workspace).catch(log))) return;
	const newest = await timeOfNewest(rid, workspace);
	const reading = readingOf(rid, workspace);
	// After a message whose time is yet to come, nothing else would seem new.
	if (newest <= Math.min(reading.seen ?? NEVER, timeIn(workspace))) return;
	reading.seen = newest;
	const { telling: last } = reading;
	const wait = last ? last.begun + TELLING_INTERVAL - performance.now() : 0;
	// Whoever has gone away, or up among older messages, won't see what comes in until then.
	if (last && wait > 0 && isLookedAt(rid)) {
		last.next ??= setTimeout(() => tell(rid, workspace), wait);
		return showRead(rid, workspace).catch(log);
	}
	await tell(rid, workspace).attempt;
}

/**
 * The user opens the room once more where it is open already, as by its row beside it. What they have marked as unread
 * there is read at once, or when they see its newest messages again.
 */
export async function readAgain(rid: string, workspace: ConnectedWorkspace): Promise<void> {
	// Until its messages have come there is nothing to read.
	if (readingsIn(workspace).get(rid)?.seen === undefined) return;
	beginReading(rid, workspace);
	if (isInSight(rid)) await readMessages(rid, workspace);
}

/** The room is opened, and whatever is unread there will be read. The workspace may have yet to hear what was read before. */
export function beginReading(rid: string, workspace: ConnectedWorkspace): void {
	const before = readingsIn(workspace).get(rid);
	if (!before) return;
	if (before.telling?.over) stopTelling(before);
	readingsIn(workspace).set(rid, { telling: before.telling });
}

/**
 * The user leaves the room or the app, and what they have read until now is told at once: a device in a pocket would get
 * round to it only when it is taken out again.
 */
export function finishReading(rid: string, workspace: ConnectedWorkspace): void {
	if (readingsIn(workspace).get(rid)?.telling?.next) tell(rid, workspace);
}

/**
 * While the user marks the room as unread or puts it out of sight, nothing there is read, and afterwards only what is new
 * will be. The work rejects when the workspace refuses.
 */
export async function withoutReading<Answer>(
	rid: string,
	workspace: ConnectedWorkspace,
	work: () => Promise<Answer>
): Promise<Answer> {
	const reading = readingOf(rid, workspace);
	const { telling } = reading;
	stopTelling(reading);
	reading.seen = Number.POSITIVE_INFINITY;
	let seen = NEVER;
	try {
		await telling?.attempt;
		const answer = await work();
		seen = await timeOfNewest(rid, workspace);
		return answer;
	} finally {
		reading.seen = seen;
	}
}

/** From this message on the room counts as unread. Rejects when the workspace refuses. */
export async function markUnreadFrom(
	message: { readonly id: string; readonly ts: Date },
	rid: string,
	workspace: ConnectedWorkspace
): Promise<void> {
	await withoutReading(rid, workspace, async () => {
		const isDone = await carriedOut(markAsUnread({ messageId: message.id }, workspace));
		if (!isDone) throw new Error(i18n.t('Request_failed'));
	});
	await changeRow(workspace.database.get(SUBSCRIPTIONS_TABLE), rid, { ls: message.ts }).catch(log);
}

const isLookedAt = (rid: string): boolean => isInSight(rid) && isSeen();

/** The workspace will be told that the user has seen what it still counts as unread. */
export function isBeingRead(rid: string, workspace: ConnectedWorkspace): boolean {
	const { seen, telling } = readingsIn(workspace).get(rid) ?? {};
	return seen !== undefined && !!telling && (!!telling.next || !telling.over) && isLookedAt(rid);
}

/**
 * Since when the user may not have seen what comes in, although the workspace says that the room has been read: it has only
 * just heard so from here, and the user has left. Undefined when there is no doubt.
 */
export function unseenSince(rid: string, workspace: ConnectedWorkspace): number | undefined {
	const { telling } = readingsIn(workspace).get(rid) ?? {};
	if (!telling || isLookedAt(rid)) return undefined;
	return !telling.over || performance.now() < telling.over + TOLD_BY ? telling.begun : undefined;
}

/** Tries until the workspace has answered, also when the user has left the room or has gone on to another workspace. */
function tell(rid: string, workspace: ConnectedWorkspace): Telling {
	const reading = readingOf(rid, workspace);
	stopTelling(reading);
	const newest = timeOfNewest(rid, workspace);
	let stop = () => {};
	const attempt = new Promise<void>(resolve => {
		let isFirst = true;
		stop = workspace.catchUps.finish(async signal => {
			const { ddp, pauses } = workspace.client;
			const pause = pauses.endOf(READING) - performance.now();
			// Whoever goes on to another workspace has closed the connection themselves.
			const isPrompt = isFirst && pause <= 0 && (ddp.connected || !workspace.isCurrent());
			isFirst = false;
			try {
				if (isOutdated(rid, workspace)) return;
				if (pause > 0) await sleep(pause, signal);
				const seen = await newest;
				// After a wait there may be something new that nobody has seen.
				if (isPrompt || (await isNewest(seen, rid, workspace))) await markRead(rid, seen, telling, workspace);
			} catch (error) {
				if (!isRefusal(error)) throw error;
				log(error);
				reading.seen = NEVER;
			} finally {
				resolve();
			}
			telling.over = performance.now();
		});
	});
	const telling: Telling = { begun: performance.now(), attempt, stop };
	reading.telling = telling;
	return telling;
}

/** They have signed out, or have come back, and what they have seen there since counts. */
function isOutdated(rid: string, workspace: ConnectedWorkspace): boolean {
	const session = sessionOfNow(workspace);
	return !mayGoOn(workspace) || (session !== workspace && readingsIn(session).has(rid));
}

function stopTelling(reading: Reading | undefined): void {
	const telling = reading?.telling;
	if (!telling) return;
	telling.stop();
	clearTimeout(telling.next);
	reading.telling = undefined;
}

/** What has come in since brings a reading of its own, if the user is still there. */
async function markRead(rid: string, seen: number, telling: Telling, workspace: ConnectedWorkspace): Promise<void> {
	if (!(await findReadable(rid, workspace))) return;
	const before = lastReading(rid, workspace);
	await toggleReadStatus(false, rid, false, goingOn(workspace, { patience: 0 }));
	const told = timeIn(workspace);
	const isLeft = () =>
		readingsIn(workspace).get(rid)?.telling === telling && !isLookedAt(rid) && !isOutdated(rid, workspace);
	if (isLeft()) keepUnseen(rid, { seen, before, told }, isLeft, workspace);
	if ((await timeOfNewest(rid, workspace)) <= seen) await showRead(rid, workspace);
}

/** Of the messages that have come here from the workspace. Never rejects. */
export async function timeOfNewest(rid: string, { database }: ConnectedWorkspace): Promise<number> {
	const isConfirmed = Q.or(Q.where('status', null), Q.where('status', messagesStatus.SENT));
	const newest = database
		.get(MESSAGES_TABLE)
		.query(Q.where('rid', rid), isConfirmed, Q.sortBy('ts', Q.desc), Q.take(1));
	const [message] = (await newest.fetch().catch(log)) ?? [];
	return timeOf(message);
}

const isNewest = async (time: number, rid: string, workspace: ConnectedWorkspace): Promise<boolean> =>
	toTime((await askAboutRoom(workspace, rid)).lm) <= time;

const timeIn = ({ server }: ConnectedWorkspace): number => knownServerTime(server) ?? Date.now();

async function showRead(rid: string, workspace: ConnectedWorkspace): Promise<void> {
	await workspace.database.write(async () => {
		// The user may have left the room meanwhile.
		const room = await findReadable(rid, workspace);
		await room?.update(() => copyFields(room, { open: true, ...NOTHING_UNREAD }));
	});
}

export const NOTHING_UNREAD = { alert: false, unread: 0, userMentions: 0, groupMentions: 0 } as const;

/** Nobody has read what can't be decrypted. */
async function findReadable(rid: string, workspace: ConnectedWorkspace): Promise<Subscription | null> {
	const room = await findOrNull(workspace.database.get(SUBSCRIPTIONS_TABLE), rid);
	return room && !isUnreadable(room, workspace) ? room : null;
}
