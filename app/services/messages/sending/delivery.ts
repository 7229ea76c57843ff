/**
 * Brings messages to the workspace: those of one room one after the other, so that they stand there in the order in which
 * they were written. No message waits without an end, whatever becomes of its request or of those before it.
 */
import type { Model } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { findOrNull } from '@/database/lookups/findOrNull';
import { copyFields } from '@/database/models/columns';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { Encryption } from '@/encryption/Encryption';
import type { ReceivedMessage } from '@/encryption/formats/messages';
import log from '@/lib/log';
import { sleep } from '@/lib/waits/sleep';
import { TooLateError, withLimit } from '@/lib/waits/withLimit';
import { serverMessage } from '@/server/calls/messages';
import { replyWith } from '@/server/calls/reply';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { NotSignedInError } from '@/server/loginReady';
import { Silence } from '@/server/sdk/answerLimit';
import { LONG_PATIENCE } from '@/server/sdk/pauses';
import { toCallFailure } from '@/store/callFailure';
import { goingOn, hasReturned, mayGoOn } from '../../session/goingOn';
import { messagesStatus } from '../status';

export interface OutgoingMessage {
	readonly _id: string;
	readonly rid: string;
	readonly msg?: string | null;
	readonly tmid?: string;
	readonly tshow?: boolean;
}

export type Outcome = 'sent' | 'failed';

/** For its turn, the login and the answer together. */
const PATIENCE = 60_000;
/** So much longer while the user is in another workspace, where no mark would tell them that it has failed. */
const PATIENCE_AWAY = 240_000;
const SENDING = 'chat.sendMessage';
/**
 * A request that breaks off is repeated. The network may be back at once, and the workspace may have got the message and be
 * slow: given up too early, it would come to stand after those written later. And requests of a page that closes break off
 * first, while it could still send the next message before this one.
 */
const REPEAT_INTERVAL = 1000;
/** Once an outage has lasted this long, each message is repeated only once, so that the user soon knows. */
const BRIDGED_OUTAGE = 5000;

/**
 * Takes its turn at once, and never rejects. The message is given as it was written: it is encrypted, if need be, right
 * before it leaves. Where it can't be, as without the room's key, nothing is sent. It goes on when the user selects another
 * workspace. Resolves with what the rows tell by then of the message, which is nothing when it is left to the next login.
 * @param isWanted Whether the message is to be sent at all, once that is known.
 */
export async function deliver(
	workspace: ConnectedWorkspace,
	message: OutgoingMessage,
	isWanted: Promise<boolean>
): Promise<Outcome | undefined> {
	let isLate = false;
	const outgoingForm = outgoingFormOf(workspace, message);
	const turn = inTurn(placeOf(workspace, message.rid), async () =>
		(await isWanted) && !isLate ? post(workspace, outgoingForm, () => isLate) : undefined
	);
	const end = turn.catch(log).then(sent => ({ sent }));
	const within = async (limit: number) => {
		const begun = performance.now();
		// While the workspace takes no more messages, those that wait don't use up their time.
		const left = () => Math.max(begun, workspace.client.pauses.endOf(SENDING)) + limit - performance.now();
		let ended = await withLimit(end, limit);
		while (!ended && left() > 0) ended = await withLimit(end, left());
		return ended?.sent;
	};
	const sent = (await within(PATIENCE)) ?? (workspace.isCurrent() ? undefined : await within(PATIENCE_AWAY));
	isLate = true;
	if (!sent && !workspace.isCurrent()) return undefined;
	return settle(workspace.database, message._id, sent ?? undefined);
}

/** The last message of each room that is on its way, and the last edit of each message. */
const lastTurns = new Map<string, Promise<unknown>>();

const placeOf = ({ server }: ConnectedWorkspace, rid: string): string => `${server} ${rid}`;

/** Resolves when what has been written in the room until now has been sent or has failed. */
export const textsUnderway = async (workspace: ConnectedWorkspace, rid: string): Promise<void> => {
	await lastTurns.get(placeOf(workspace, rid));
};

/** In any workspace. */
export const isSendingTexts = (): boolean => lastTurns.size > 0;

export function inTurn<Result>(place: string, work: () => Promise<Result>): Promise<Result> {
	const turn = (lastTurns.get(place) ?? Promise.resolve()).then(work);
	const end: Promise<void> = turn
		.then(
			() => {},
			() => {}
		)
		.then(() => {
			if (lastTurns.get(place) === end) lastTurns.delete(place);
		});
	lastTurns.set(place, end);
	return turn;
}

const sentReply = replyWith({ message: v.optional(serverMessage) });

/** What the workspace made of the message, or nothing when it doesn't have it as far as we know. */
async function post(
	workspace: ConnectedWorkspace,
	outgoingForm: () => Promise<OutgoingMessage | undefined>,
	isLate: () => boolean
): Promise<object | undefined> {
	const ask = async () => {
		const outgoing = await outgoingForm();
		const message = { message: outgoing };
		return (
			outgoing &&
			goingOn(workspace).post(SENDING, message, sentReply, {
				limit: Silence.URGENT,
				patience: LONG_PATIENCE,
				isRepeatable: true
			})
		);
	};
	try {
		const reply = await untilAnswered(workspace, ask, isLate);
		if (!reply?.success) return undefined;
		const { mentions, channels, ts, _updatedAt } = reply.message ?? {};
		// With the workspace's time its later changes are known to be newer.
		return { mentions, channels, ...(ts && { ts }), ...(_updatedAt && { _updatedAt }) };
	} catch {
		// The row tells the user.
		return undefined;
	}
}

/**
 * What is to leave the device at the moment of each request, if anything: until a message gets through, its room may become
 * encrypted. Once the message is, it stays so. It is tried at once, since whoever goes on to another workspace takes their
 * keys with them.
 */
export function outgoingFormOf<Message extends { readonly rid: string; readonly msg?: string | null }>(
	workspace: ConnectedWorkspace,
	message: Message,
	replaced?: ReceivedMessage | null
) {
	const encrypt = () => Encryption.encryptMessage(message, workspace, replaced);
	let form: ReturnType<typeof encrypt> = encrypt().catch(() => message);
	return async (): ReturnType<typeof encrypt> => {
		if ((await form) !== message) return form;
		const decided = await encrypt();
		form = Promise.resolve(decided);
		return decided;
	};
}

/** For what the user does to a message, and may do otherwise right after: coming late, the first would undo the second. */
export function untilAnsweredInTurn<Reply>(
	workspace: ConnectedWorkspace,
	place: string,
	ask: (() => Promise<Reply>) | Promise<() => Promise<Reply>>
): Promise<Reply> {
	const begun = performance.now();
	const isLate = () => performance.now() - begun > PATIENCE;
	return inTurn(`${workspace.server} ${place}`, async () => untilAnswered(workspace, await ask, isLate));
}

async function untilAnswered<Reply>(
	workspace: ConnectedWorkspace,
	ask: () => Promise<Reply>,
	isLate: () => boolean
): Promise<Reply> {
	for (let isLast = false; ; ) {
		try {
			return await ask();
		} catch (error) {
			if (isAnswer(error) || isLate() || !mayGoOn(workspace) || hasReturned(workspace)) throw error;
			if (!workspace.isCurrent()) {
				await sleep(REPEAT_INTERVAL);
				continue;
			}
			if (isLast || error instanceof NotSignedInError) throw error;
			if (error instanceof TooLateError) {
				// Where one connection has swallowed a request, the next one kept from before would do the same.
				await workspace.client.replaceDeadConnections();
				isLast = true;
			} else {
				isLast = lengthOfOutage(workspace) >= BRIDGED_OUTAGE;
				await sleep(REPEAT_INTERVAL);
			}
		}
	}
}

interface Outage {
	readonly since: number;
	/** When a request has last broken off. */
	readonly latest: number;
}

const outages = new WeakMap<ConnectedWorkspace, Outage>();

/** To be asked each time a request breaks off. */
function lengthOfOutage(workspace: ConnectedWorkspace): number {
	const now = performance.now();
	const known = outages.get(workspace);
	const since = known && now - known.latest < 2 * REPEAT_INTERVAL ? known.since : now;
	outages.set(workspace, { since, latest: now });
	return now - since;
}

/** Whether it was the workspace that has refused. */
export const isAnswer = (failure: unknown): boolean => toCallFailure(failure).status !== undefined;

/** A write may fail for a reason that passes, and the message would look as if it were still on its way. */
const PAUSES = [1000, 5000];

export async function settle(database: WorkspaceDatabase, id: string, sent?: object): Promise<Outcome | undefined> {
	for (const pause of [...PAUSES, undefined]) {
		try {
			// The answer may get lost while the message itself comes back over the realtime connection.
			const { isDelivered: isKnown } = await changeCopies(database, id, isDelivered => ({
				...sent,
				status: sent || isDelivered ? messagesStatus.SENT : messagesStatus.ERROR
			}));
			return sent || isKnown ? 'sent' : 'failed';
		} catch (error) {
			log(error);
			if (pause) await sleep(pause);
		}
	}
	return undefined;
}

/**
 * Changes the message in its room and a reply in its thread too, as far as the user has not deleted them meanwhile. It is
 * delivered when the workspace has sent it back, in whichever of the two that shows.
 */
export function changeCopies(database: WorkspaceDatabase, id: string, change: (isDelivered: boolean) => object) {
	return writeChanges(database, async () => {
		const inRoom = await findOrNull(database.get(MESSAGES_TABLE), id);
		const inThread = await findOrNull(database.get(THREAD_MESSAGES_TABLE), id);
		const copies = [inRoom, inThread].filter(row => row !== null);
		const isDelivered = copies.some(({ status }) => status === messagesStatus.SENT);
		const fields = change(isDelivered);
		return changes => {
			for (const row of copies) changes.update<Model>(row, () => copyFields<Model>(row, fields));
			return { inRoom, inThread, isDelivered };
		};
	});
}
