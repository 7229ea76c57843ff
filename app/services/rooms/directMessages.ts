/** Opens a conversation with somebody with whom the user has none yet. */
import { findOrNull } from '@/database/lookups/findOrNull';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { writeChanges } from '@/database/writeChanges';
import { tellFailure } from '@/helpers/alerts';
import { otherUserId } from '@/helpers/rooms';
import i18n from '@/i18n';
import log from '@/lib/log';
import { showToast } from '@/lib/signals/toast';
import { createDirectMessage as askForDirectMessage } from '@/server/calls/rooms';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { SubscriptionType } from '@/store/enums';

/**
 * Resolves with the workspace's answer, and rejects when it refuses. The room is stored at once, so that it can be
 * opened before the workspace has announced it.
 */
export async function createDirectMessage(username: string, workspace: ConnectedWorkspace) {
	const reply = await askForDirectMessage(username, workspace);
	if (reply.success && reply.room?._id) {
		const { _id: rid, fname, encrypted } = reply.room;
		await createDirectMessageSubscriptionStub({ rid, username, fname, encrypted }, workspace);
	}
	return reply;
}

interface NewDirectMessage {
	readonly rid: string;
	readonly username: string;
	readonly fname?: string;
	/** Nothing when the workspace hasn't told. */
	readonly encrypted?: boolean | null;
}

/** The announced room overwrites this row later. Never rejects. */
export async function createDirectMessageSubscriptionStub(
	{ rid, username, fname, encrypted }: NewDirectMessage,
	{ database, user: own } = connectedWorkspace()
): Promise<void> {
	if (!rid || !username || !own.id || !own.username) return;
	const now = new Date();
	const room = {
		_id: rid,
		rid,
		t: SubscriptionType.DIRECT,
		name: username,
		fname: fname || username,
		uids: [own.id, otherUserId(rid, own.id)].filter(Boolean),
		usernames: [own.username, username],
		open: true,
		alert: false,
		unread: 0,
		userMentions: 0,
		groupMentions: 0,
		ro: false,
		archived: false,
		encrypted,
		f: false,
		ts: now,
		ls: now,
		roomUpdatedAt: now
	};
	try {
		const rooms = database.get(SUBSCRIPTIONS_TABLE);
		await writeChanges(database, async () => {
			// The workspace's own announcement may have been quicker.
			const stored = await findOrNull(rooms, rid);
			return changes => {
				if (!stored) changes.create(rooms, rid, row => Object.assign(row, room));
			};
		});
	} catch (error) {
		log(error);
	}
}

/** Tells the user why there is no conversation. Takes the `data` of the refusal, or what else was thrown. */
export function emitErrorCreateDirectMessage(data: unknown): void {
	const { errorType, details } = (data ?? {}) as {
		readonly errorType?: unknown;
		readonly details?: { readonly method?: unknown };
	};
	if (errorType === 'error-not-allowed' && details?.method === 'createDirectMessage') {
		showToast(i18n.t('error-action-not-allowed', { action: i18n.t('Create_Direct_Messages') }));
	} else tellFailure(data instanceof Error ? data : { data });
}
