/** Calls that carry the keys of end-to-end encryption. All keys travel encrypted, except the public ones. */
import * as v from 'valibot';
import type { Checked } from '@/lib/schema';
import { LONG_PATIENCE } from '@/server/sdk/pauses';
import type { ServerCalls } from '@/server/serverCalls';
import { type Reply, replyWith } from './reply';

const text = v.optional(v.string());

/** Whoever is in many encrypted rooms soon makes more calls than a workspace takes at a time. Nobody waits for one. */
const UNSEEN = { patience: LONG_PATIENCE };

/** The user's own pair, as far as the workspace holds one. */
interface MyKeys extends Reply {
	readonly publicKey?: string;
	/** Protected with the encryption password. */
	readonly privateKey?: string;
}

const memberWithPublicKey = v.looseObject({
	_id: v.string(),
	e2e: v.optional(v.looseObject({ public_key: text }))
});

export const waitingMember = v.looseObject({ _id: v.string(), public_key: text });

export type WaitingMember = Checked<typeof waitingMember>;

/** A room's keys, encrypted for one member. */
export interface SuggestedKey {
	readonly _id: string;
	readonly key: string;
	readonly oldKeys?: readonly { readonly e2eKeyId: string; readonly E2EKey: string }[];
}

/** A key that can't be read must not look like none: new ones would take its place. */
const key = v.exactOptional(v.string());

export async function e2eFetchMyKeys(workspace: ServerCalls): Promise<MyKeys> {
	const answer = await workspace.get('e2e.fetchMyKeys', {}, replyWith({ public_key: key, private_key: key }));
	const { success, public_key: publicKey, private_key: privateKey } = answer;
	return success ? { success, publicKey, privateKey } : answer;
}

/** With `force` the workspace replaces the keys that it holds. */
export const e2eSetUserPublicAndPrivateKeys = (
	publicKey: string,
	privateKey: string,
	force = false,
	workspace: ServerCalls
) =>
	workspace.post('e2e.setUserPublicAndPrivateKeys', {
		public_key: publicKey,
		private_key: privateKey,
		...(force && { force })
	});

/** Has the workspace tell the members of the user's rooms that the user lacks the keys. */
export const e2eRequestSubscriptionKeys = (workspace: ServerCalls) =>
	workspace.methodCallWrapper('e2e.requestSubscriptionKeys');

export const e2eGetUsersOfRoomWithoutKey = (rid: string, workspace: ServerCalls) =>
	workspace.get(
		'e2e.getUsersOfRoomWithoutKey',
		{ rid },
		replyWith({ users: v.optional(v.array(memberWithPublicKey)) })
	);

export const e2eSetRoomKeyID = (rid: string, keyID: string, workspace: ServerCalls) =>
	workspace.post('e2e.setRoomKeyID', { rid, keyID }, undefined, UNSEEN);

export const e2eUpdateGroupKey = (uid: string, rid: string, key: string, workspace: ServerCalls) =>
	workspace.post('e2e.updateGroupKey', { uid, rid, key }, undefined, UNSEEN);

/** Asks the members who are online. */
export const e2eRequestRoomKey = (rid: string, keyID: string, workspace: ServerCalls) =>
	workspace.methodCall('stream-notify-room-users', `${rid}/e2ekeyRequest`, rid, keyID);

export const e2eAcceptSuggestedGroupKey = (rid: string, workspace: ServerCalls) =>
	workspace.post('e2e.acceptSuggestedGroupKey', { rid }, undefined, UNSEEN);

export const e2eRejectSuggestedGroupKey = (rid: string, workspace: ServerCalls) =>
	workspace.post('e2e.rejectSuggestedGroupKey', { rid }, undefined, UNSEEN);

export const fetchUsersWaitingForGroupKey = (roomIds: readonly string[], workspace: ServerCalls) =>
	workspace.get(
		'e2e.fetchUsersWaitingForGroupKey',
		{ roomIds },
		replyWith({ usersWaitingForE2EKeys: v.optional(v.record(v.string(), v.array(waitingMember))) })
	);

/** By the ids of the rooms. */
export const provideUsersSuggestedGroupKeys = (
	usersSuggestedGroupKeys: Readonly<Record<string, readonly SuggestedKey[]>>,
	workspace: ServerCalls
) => workspace.post('e2e.provideUsersSuggestedGroupKeys', { usersSuggestedGroupKeys }, undefined, UNSEEN);

export const e2eResetRoomKey = (rid: string, e2eKey: string, e2eKeyId: string, workspace: ServerCalls) =>
	workspace.post('e2e.resetRoomKey', { rid, e2eKey, e2eKeyId });

/** Of the user's own pair. */
export const resetE2EKey = (workspace: ServerCalls) => workspace.post('users.resetE2EKey');
