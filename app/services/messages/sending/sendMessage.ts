/**
 * Text messages that the user writes. A message is noted before it is sent, so it shows at once and survives whatever
 * happens to the connection or the app. It keeps its id when it is sent again, so the workspace never has it twice.
 */
import { Q } from '@nozbe/watermelondb';
import { getMessageById } from '@/database/lookups/messages';
import { copyFields } from '@/database/models/columns';
import type { Message } from '@/database/models/workspace/Message';
import type { ThreadMessage } from '@/database/models/workspace/ThreadMessage';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { confirmOpenWriting, confirmRelease } from '@/encryption/openWriting';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { random } from '@/lib/random';
import { type ConnectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import type { LoginUser } from '@/store/types';
import { timeOfWriting } from '../../session/serverClock';
import { whenSeen } from '../reading/whenSeen';
import { announceFailure } from '../spokenMessages';
import { messagesStatus } from '../status';
import { storeNewMessage } from '../storeNewMessage';
import { changeCopies, deliver, type Outcome, type OutgoingMessage, settle } from './delivery';
import { tellWhenThreadIsGone } from './lostReply';
import { type WrittenMessage, writtenMessages } from './outbox';

type Author = Partial<Pick<LoginUser, 'id' | 'username' | 'name'>>;

export const MESSAGE_ID_LENGTH = 17;

/** A message that the app was closed on goes on by itself so soon after. Later it may not be meant any more. */
const STILL_MEANT = 300_000;

/**
 * The text is safe as soon as this has returned. Resolves once it is known what became of the message, and with that; never
 * rejects.
 */
export async function sendMessage(
	rid: string,
	msg: string,
	tmid: string | null | undefined,
	user: Author,
	tshow: boolean | undefined,
	workspace: ConnectedWorkspace,
	isAnswer?: boolean
): Promise<Outcome | undefined> {
	try {
		const message: WrittenMessage = {
			_id: random(MESSAGE_ID_LENGTH),
			rid,
			msg,
			...(tmid && { tmid, tshow }),
			...(isAnswer && { isAnswer }),
			ts: timeOfNext(workspace),
			u: { _id: user.id || '1', username: user.username, name: user.name }
		};
		writtenMessages.note(workspace.database, message);
		return await send(workspace, message);
	} catch (error) {
		log(error);
		return 'failed';
	}
}

let lastTime = 0;

/** Messages sort by their time. */
function timeOfNext({ server }: ConnectedWorkspace): number {
	lastTime = Math.max(timeOfWriting(server).getTime(), lastTime + 1);
	return lastTime;
}

/** Every step may have been done before, by an app that was then closed. */
async function send(workspace: ConnectedWorkspace, written: WrittenMessage): Promise<Outcome | undefined> {
	const { database } = workspace;
	const { ts: _, u: __, isAnswer, ...message } = written;
	const outcome = await whileUnderway(workspace, message._id, async () => {
		const storing = store(workspace, written);
		const delivering = deliver(workspace, message, storing);
		// What couldn't be stored stays noted.
		await storing;
		return delivering;
	});
	// Its author is told that opening the app sends it, and that may bring no new login.
	if (outcome === 'failed' && isAnswer) {
		whenSeen(() => void (workspace.isCurrent() && takeUpMessages(workspace).catch(log)));
		return outcome;
	}
	if (outcome === 'failed') {
		writtenMessages.note(database, { ...written, hasFailed: true });
		tellFailure(message, workspace);
	}
	// By now the user may be sending it again.
	if (outcome) await writtenMessages.forgetWhenStored(database, message);
	return outcome;
}

function tellFailure(message: OutgoingMessage, workspace: ConnectedWorkspace): void {
	const { _id, tmid } = message;
	const hasFailed = async () => (await getMessageById(_id, tmid, workspace.database))?.status === messagesStatus.ERROR;
	announceFailure({ ...message, hasFailed }, workspace);
	void tellWhenThreadIsGone(message, workspace);
}

/** For a message that the user may not want to send any more. It isn't under way meanwhile, so they can send it at once. */
async function leaveToUser({ database }: ConnectedWorkspace, written: WrittenMessage): Promise<void> {
	try {
		const { inRoom } = await changeCopies(database, written._id, () => ({}));
		if (!inRoom) await storeNewMessage(database, written);
		if (await settle(database, written._id)) await writtenMessages.forgetWhenStored(database, written);
	} catch (error) {
		log(error);
	}
}

/** Shows the message in its room. Resolves with whether it is still to be sent. */
async function store({ database }: ConnectedWorkspace, written: WrittenMessage): Promise<boolean> {
	const { inRoom, isDelivered } = await markAsWaiting(database, written._id);
	if (!inRoom) await storeNewMessage(database, written);
	return !isDelivered;
}

const markAsWaiting = (database: WorkspaceDatabase, id: string) =>
	changeCopies(database, id, isDelivered => ({ status: isDelivered ? messagesStatus.SENT : messagesStatus.TEMP }));

/**
 * Sends a failed message again. It goes where it was meant to go, wherever the user found it; `tmid` is the thread in
 * which that was, if any. Never rejects.
 */
export async function resendMessage(failed: Message | ThreadMessage, tmid?: string | null): Promise<void> {
	const workspace = currentWorkspace();
	const { id: _id, msg } = failed;
	const rid = failed.subscription.id ?? '';
	if (!workspace || writtenMessages.isUnderway(workspace, _id)) return;
	await whileUnderway(workspace, _id, async () => {
		const isLocked = failed.t === E2E_MESSAGE_TYPE;
		// Without an answer about the room it doesn't leave openly either.
		const isMeant = isLocked
			? confirmRelease(_id, rid, workspace).catch(() => true)
			: confirmOpenWriting(rid, workspace);
		if (!(await isMeant)) return;
		const { inRoom, inThread, isDelivered } = await markAsWaiting(workspace.database, _id);
		const thread = inRoom?.tmid ?? inThread?.rid ?? tmid;
		const place = thread && { tmid: thread, tshow: inRoom?.tshow ?? undefined };
		const message = { _id, rid, msg, ...place };
		const outcome = await deliver(workspace, message, Promise.resolve(!isDelivered));
		if (outcome === 'failed') tellFailure(message, workspace);
	});
}

/**
 * When the app was closed, or the workspace left, while messages were on their way, nobody waits for their answers any
 * more. Those just written are sent again. The others count as failed, so that the user can do it; if one did arrive, the
 * workspace brings it back as sent.
 */
export async function takeUpMessages(workspace: ConnectedWorkspace): Promise<void> {
	const { database } = workspace;
	for (const message of writtenMessages.leftTo(workspace)) {
		const { isAnswer, ...written } = message;
		const isNew = timeOfWriting(workspace.server).getTime() - message.ts < STILL_MEANT;
		const isMeant = !message.hasFailed && (isNew || isAnswer);
		void (isMeant ? send : leaveToUser)(workspace, written);
	}
	await writeChanges(database, async () => {
		const isWaiting = Q.where('status', messagesStatus.TEMP);
		const waiting = await Promise.all([
			database.get(MESSAGES_TABLE).query(isWaiting).fetch(),
			database.get(THREAD_MESSAGES_TABLE).query(isWaiting).fetch()
		]);
		const lost = waiting.flat().filter(({ id }) => !writtenMessages.isUnderway(workspace, id));
		return changes => {
			for (const row of lost) changes.update(row, () => copyFields(row, { status: messagesStatus.ERROR }));
		};
	});
}

async function whileUnderway<Result>(
	workspace: ConnectedWorkspace,
	id: string,
	work: () => Promise<Result>
): Promise<Result | undefined> {
	try {
		return await writtenMessages.whileUnderway(workspace, id, work);
	} catch (error) {
		log(error);
		return undefined;
	}
}
