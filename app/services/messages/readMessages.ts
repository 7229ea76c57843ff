/** What has been read: by the user, and by everybody else. */
import { Q } from '@nozbe/watermelondb';
import { findOrNull } from '@/database/lookups/findOrNull';
import { copyFields } from '@/database/models/columns';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { writeChanges } from '@/database/writeChanges';
import { hasE2EEWarning } from '@/encryption/roomWarnings';
import i18n from '@/i18n';
import log from '@/lib/log';
import { type ConnectedWorkspace, connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { markAsUnread } from '@/server/messages';
import { carriedOut } from '@/server/reply';
import { toggleReadStatus } from '@/server/rooms';
import { store } from '@/store/holder';

/** Each room being marked as read, with the workspace's answer. */
const running = new Map<string, Promise<void>>();

/** The rooms that the user wants to find unread, although their screens may still be open. */
const keptUnread = new Set<string>();

const keyOf = (rid: string, { server }: ConnectedWorkspace): string => `${server} ${rid}`;

/** The user has seen the room's newest messages. Never rejects. */
export async function readMessages(rid: string): Promise<void> {
	const workspace = currentWorkspace();
	if (!workspace) return;
	const key = keyOf(rid, workspace);
	if (keptUnread.has(key)) return;
	const reading = markRoomRead(rid, workspace);
	running.set(key, reading);
	await reading;
	if (running.get(key) === reading) running.delete(key);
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
	const key = keyOf(rid, workspace);
	keptUnread.add(key);
	try {
		await running.get(key);
		const isDone = await carriedOut(markAsUnread({ messageId: message.id }, workspace));
		if (!isDone) throw new Error(i18n.t('Request_failed'));
	} catch (error) {
		keptUnread.delete(key);
		throw error;
	}
	const { database } = workspace;
	await database
		.write(async () => {
			const room = await findOrNull(database.get(SUBSCRIPTIONS_TABLE), rid);
			await room?.update(() => copyFields(room, { ls: message.ts }));
		})
		.catch(log);
}

/** The room has been opened. */
export function forgetKeptUnread(rid: string): void {
	const workspace = currentWorkspace();
	if (workspace) keptUnread.delete(keyOf(rid, workspace));
}

async function markRoomRead(rid: string, workspace: ConnectedWorkspace): Promise<void> {
	try {
		const { database } = workspace;
		const subscriptions = database.get(SUBSCRIPTIONS_TABLE);
		const room = await findOrNull(subscriptions, rid);
		if (!room) return console.warn(`Subscription not found for rid: ${rid}. Skipping readMessages.`);
		const { enabled: encryptionEnabled } = store.getState().encryption;
		// Nobody has read what can't be decrypted.
		if (hasE2EEWarning({ encryptionEnabled, E2EKey: room.E2EKey, roomEncrypted: room.encrypted })) return;

		const before = countersOf(room);
		await toggleReadStatus(false, rid, false, workspace);
		await database.write(async () => {
			// The user may have left the room meanwhile.
			const row = await findOrNull(subscriptions, rid);
			if (!row) return;
			// What has come in since is counted by the workspace, which also tells of this reading itself.
			const isAsBefore = countersOf(row).every((counter, index) => counter === before[index]);
			const read = isAsBefore && { alert: false, unread: 0, userMentions: 0, groupMentions: 0 };
			await row.update(() => copyFields(row, { open: true, ...read }));
		});
	} catch (error) {
		log(error);
	}
}

const countersOf = ({ alert, unread, userMentions, groupMentions }: Subscription) => [
	alert,
	unread,
	userMentions,
	groupMentions
];

/** Everybody has read the room up to that time, in milliseconds. Never rejects: the marks come again. */
export async function markMessagesRead({
	rid,
	lastOpen
}: {
	readonly rid: string;
	readonly lastOpen: number;
}): Promise<void> {
	try {
		const { database } = connectedWorkspace();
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
