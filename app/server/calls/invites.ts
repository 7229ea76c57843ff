/** Calls about invitations into rooms, by link or by name. */
import * as v from 'valibot';
import type { ServerCalls } from '@/server/serverCalls';
import { replyWith } from './reply';
import { serverRoom } from './rooms';

const inviteReply = replyWith({
	rid: v.optional(v.string()),
	url: v.optional(v.string()),
	/** Without it the link is good for ever. */
	expires: v.nullish(v.string()),
	/** 0 for any number. */
	maxUses: v.optional(v.number()),
	uses: v.optional(v.number())
});

const joinedRoom = v.looseObject({ ...v.omit(serverRoom, ['_id']).entries, rid: v.string() });

/** The room's link with these limits. 0 stands for none. */
export const findOrCreateInvite = (
	{ rid, days, maxUses }: { rid: string; days: number; maxUses: number },
	workspace: ServerCalls
) => workspace.post('findOrCreateInvite', { rid, days, maxUses }, inviteReply);

export const validateInviteToken = (token: string, workspace: ServerCalls) =>
	workspace.post('validateInviteToken', { token }, replyWith({ valid: v.optional(v.boolean()) }));

/** Lets the user into the room to which the link leads. */
export const inviteToken = (token: string, workspace: ServerCalls) =>
	workspace.post('useInviteToken', { token }, replyWith({ room: v.optional(joinedRoom) }));

/** The answer to somebody who has invited the user by name. */
export const sendInvitationReply = (roomId: string, action: 'accept' | 'reject', workspace: ServerCalls) =>
	workspace.post('rooms.invite', { roomId, action });
