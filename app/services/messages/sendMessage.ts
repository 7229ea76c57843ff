/**
 * Text messages on their way out. A message is stored before it is sent, so it shows at once and survives whatever
 * happens to the connection or the app. It keeps its id when it is sent again, so the workspace never has it twice.
 */
import { type Model, Q } from '@nozbe/watermelondb';
import { findOrNull } from '@/database/lookups/findOrNull';
import { copyFields } from '@/database/models/columns';
import type { Message } from '@/database/models/workspace/Message';
import type { ThreadMessage } from '@/database/models/workspace/ThreadMessage';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE, THREAD_MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { Encryption } from '@/encryption/Encryption';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { random } from '@/lib/random';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import type { ServerMessage } from '@/server/messages';
import type { Reply } from '@/server/reply';
import { store } from '@/store/holder';
import type { LoginUser } from '@/store/types';
import { waitForLoginReady } from '../session/connect';
import { timeOfWriting } from '../session/serverClock';
import { createInRoom } from './createInRoom';
import { messagesStatus } from './status';

interface OutgoingMessage {
	readonly _id: string;
	readonly rid: string;
	readonly msg?: string | null;
	/** Set by the encryption. */
	readonly t?: string;
	/** The thread that it replies to, and whether it also shows in the room. */
	readonly tmid?: string;
	readonly tshow?: boolean;
}

type Author = Partial<Pick<LoginUser, 'id' | 'username' | 'name'>>;

const ID_LENGTH = 17;
const LOGIN_LIMIT = 10_000;

/** The messages whose answer somebody is waiting for. */
const underway = new Set<string>();

/** Resolves once it is known what became of the message, and never rejects. */
export async function sendMessage(
	rid: string,
	msg: string,
	tmid: string | null | undefined,
	user: Author,
	tshow?: boolean,
	workspace = connectedWorkspace()
): Promise<void> {
	const message: OutgoingMessage = { _id: random(ID_LENGTH), rid, msg, ...(tmid && { tmid, tshow }) };
	await whileUnderway(message._id, async () => {
		const encrypted = await Encryption.encryptMessage(message);
		await storeNewMessage(workspace.database, message, { user, t: encrypted?.t });
		await post(workspace, message._id, encrypted);
	});
}

/**
 * Sends a failed message again. It goes where it was meant to go, wherever the user found it; `tmid` is the thread in
 * which that was, if any. Never rejects.
 */
export async function resendMessage(failed: Message | ThreadMessage, tmid?: string | null): Promise<void> {
	const { id, msg } = failed;
	if (underway.has(id)) return;
	await whileUnderway(id, async () => {
		const workspace = connectedWorkspace();
		const { inRoom, inThread, isDelivered } = await changeCopies(workspace.database, id, known => ({
			status: known ? messagesStatus.SENT : messagesStatus.TEMP
		}));
		if (isDelivered) return;
		const thread = inRoom?.tmid ?? inThread?.rid ?? tmid;
		const message: OutgoingMessage = {
			_id: id,
			rid: failed.subscription.id ?? '',
			msg,
			...(thread && { tmid: thread, tshow: inRoom?.tshow ?? undefined })
		};
		await post(workspace, id, await Encryption.encryptMessage(message));
	});
}

/**
 * When the app was closed while a message was on its way, nobody waits for the answer any more. The message counts as
 * failed, so that the user can send it again; if it did arrive, the workspace brings it back as sent.
 */
export async function giveUpLostMessages(): Promise<void> {
	const { database } = connectedWorkspace();
	await writeChanges(database, async () => {
		const isWaiting = Q.where('status', messagesStatus.TEMP);
		const waiting = await Promise.all([
			database.get(MESSAGES_TABLE).query(isWaiting).fetch(),
			database.get(THREAD_MESSAGES_TABLE).query(isWaiting).fetch()
		]);
		const lost = waiting.flat().filter(({ id }) => !underway.has(id));
		return changes => {
			for (const row of lost) changes.update(row, () => copyFields(row, { status: messagesStatus.ERROR }));
		};
	});
}

async function whileUnderway(id: string, send: () => Promise<void>): Promise<void> {
	underway.add(id);
	try {
		await send();
	} catch (error) {
		log(error);
	} finally {
		underway.delete(id);
	}
}

/** Writes the message into its room, a reply into its thread too, and whatever changes with that, in one go. */
function storeNewMessage(
	database: WorkspaceDatabase,
	{ _id, rid, msg, tmid, tshow }: OutgoingMessage,
	{ user, t }: { readonly user: Author; readonly t?: string }
): Promise<void> {
	const messages = database.get(MESSAGES_TABLE);
	return writeChanges(database, async () => {
		const thread = tmid ? await findOrNull(database.get(THREADS_TABLE), tmid) : null;
		const parent = tmid ? await findOrNull(messages, tmid) : null;
		const room = await findOrNull(database.get(SUBSCRIPTIONS_TABLE), rid);

		const now = timeOfWriting(store.getState().server.server);
		const written = {
			msg,
			ts: now,
			_updatedAt: now,
			status: messagesStatus.TEMP,
			u: { _id: user.id || '1', username: user.username, name: user.name },
			t,
			// The text is stored as it was written, so there is nothing to decrypt.
			...(t === E2E_MESSAGE_TYPE && { e2e: E2E_STATUS.DONE })
		};
		return changes => {
			if (parent) {
				const { tcount } = parent;
				changes.update(parent, () => copyFields(parent, { tlm: now, ...(tcount && { tcount: tcount + 1 }) }));
			}
			if (parent && !thread) {
				const { id, msg: text, ts, u, attachments } = parent;
				const head = { ...written, tmid: id, msg: text, ts, u, attachments, status: messagesStatus.SENT };
				createInRoom(changes, database.get(THREADS_TABLE), rid, { id, fields: head });
			}
			if (tmid) {
				const fields = { ...written, rid: tmid };
				createInRoom(changes, database.get(THREAD_MESSAGES_TABLE), rid, { id: _id, fields });
			}
			const tmsg = (parent ?? thread)?.msg;
			createInRoom(changes, messages, rid, { id: _id, fields: { ...written, tmid, tmsg, tshow } });
			if (room && !tmid) changes.update(room, () => copyFields(room, { draftMessage: null }));
		};
	});
}

/** Without a message, as in an encrypted room whose key isn't at hand, nothing is sent. */
async function post(workspace: ConnectedWorkspace, id: string, message: OutgoingMessage | undefined): Promise<void> {
	const sent = message && (await request(workspace, message));
	await changeCopies(workspace.database, id, isDelivered => {
		if (sent) return { ...sent, status: messagesStatus.SENT };
		// The answer may get lost while the message itself comes back over the realtime connection.
		return { status: isDelivered ? messagesStatus.SENT : messagesStatus.ERROR };
	});
}

/** What the workspace made of the message, or nothing when it doesn't have it as far as we know. */
async function request(workspace: ConnectedWorkspace, message: OutgoingMessage): Promise<object | undefined> {
	// Right after a launch the rooms are there before the login is.
	if (!workspace.client.currentLogin) await waitForLoginReady(LOGIN_LIMIT);
	// It must not reach the workspace that the user has switched to.
	if (!workspace.isCurrent()) return undefined;
	try {
		const reply = await workspace.post<Reply & { message: ServerMessage }>('chat.sendMessage', { message });
		if (!reply.success) return undefined;
		const { mentions, channels, ts, _updatedAt }: Partial<ServerMessage> = reply.message ?? {};
		// With the workspace's time its later changes are known to be newer.
		return { mentions, channels, ...(ts && { ts }), ...(_updatedAt && { _updatedAt }) };
	} catch {
		// The row tells the user.
		return undefined;
	}
}

/**
 * Changes the message in its room and a reply in its thread too, as far as the user has not deleted them meanwhile. It is
 * delivered when the workspace has sent it back, in whichever of the two that shows.
 */
function changeCopies(database: WorkspaceDatabase, id: string, change: (isDelivered: boolean) => object) {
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
