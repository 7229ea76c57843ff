/** Opens a conversation with somebody with whom the user has none yet. */
import { getDMSubscriptionByUsername } from '@/database/lookups/subscriptions';
import { tellFailure } from '@/helpers/alerts';
import { otherUserId } from '@/helpers/rooms';
import i18n from '@/i18n';
import { coverWhenLate } from '@/lib/signals/loadingOverlay';
import { showToast } from '@/lib/signals/toast';
import { createDirectMessage as askForDirectMessage } from '@/server/calls/rooms';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { toCallFailure } from '@/store/callFailure';
import { SubscriptionType } from '@/store/enums';
import { storeCreatedRoom } from './storeCreatedRoom';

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

/** Never rejects. */
async function createDirectMessageSubscriptionStub(
	{ rid, username, fname, encrypted }: NewDirectMessage,
	{ database, user: own }: ConnectedWorkspace
): Promise<void> {
	if (!rid || !username || !own.id || !own.username) return;
	const room = {
		rid,
		t: SubscriptionType.DIRECT,
		name: username,
		fname: fname || username,
		uids: [own.id, otherUserId(rid, own.id)].filter(Boolean),
		usernames: [own.username, username],
		alert: false,
		unread: 0,
		userMentions: 0,
		groupMentions: 0,
		ro: false,
		archived: false,
		encrypted,
		f: false
	};
	await storeCreatedRoom(room, database);
}

/** The conversation with this person, begun if there is none. Without one the user is told why. */
export async function conversationWith(username: string | undefined, workspace: ConnectedWorkspace) {
	try {
		const stored = await getDMSubscriptionByUsername(username, workspace.database);
		// One that the user has hidden on another device comes back into their list.
		if (!username || (stored && stored.open !== false)) return stored;
		const { success, room } = await coverWhenLate(createDirectMessage(username, workspace));
		return success && room ? { rid: room._id, t: SubscriptionType.DIRECT, name: username, fname: room.fname } : null;
	} catch (error) {
		emitErrorCreateDirectMessage(toCallFailure(error).data ?? error);
		return null;
	}
}

/** Tells the user why there is no conversation. Takes the `data` of the refusal, or what else was thrown. */
function emitErrorCreateDirectMessage(data: unknown): void {
	const { errorType, details } = (data ?? {}) as {
		readonly errorType?: unknown;
		readonly details?: { readonly method?: unknown };
	};
	if (errorType === 'error-not-allowed' && details?.method === 'createDirectMessage') {
		showToast(i18n.t('error-action-not-allowed', { action: i18n.t('Create_Direct_Messages') }));
	} else tellFailure(data instanceof Error ? data : { data });
}
