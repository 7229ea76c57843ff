/** Calls about video conferences. */
import * as v from 'valibot';
import { person } from '@/database/models/values';
import { type Checked, time } from '@/lib/schema';
import type { ServerCalls } from '@/server/serverCalls';
import type { ConferenceDevices, VideoConfMessage } from '@/store/types';
import { replyWith } from './reply';

const text = v.optional(v.string());

/** How a conference stands. */
export const conferenceInfo = replyWith({
	rid: text,
	/** "direct" for a call between two people. */
	type: text,
	status: v.optional(v.number()),
	/** Who has joined. */
	users: v.optional(v.array(v.partial(person))),
	createdBy: v.optional(v.partial(person)),
	createdAt: v.optional(time),
	/** There once the conference has ended, if only as null. */
	endedAt: v.nullish(time),
	ending: v.optional(v.boolean())
});

export type ConferenceInfo = Checked<typeof conferenceInfo>;

const started = v.looseObject({
	/** "direct" when the other side is to be rung up. */
	type: text,
	callId: v.string(),
	/** Whom to ring up. */
	calleeId: text
});

/** Begins a conference in the room. It goes on without anybody in it, for a while. */
export const videoConferenceStart = (roomId: string, workspace: ServerCalls) =>
	workspace.post('video-conference.start', { roomId, allowRinging: true }, replyWith({ data: v.optional(started) }));

export const videoConferenceJoin = (callId: string, state: ConferenceDevices, workspace: ServerCalls) =>
	workspace.post('video-conference.join', { callId, state }, replyWith({ url: text, providerName: text }), {
		isRepeatable: true
	});

export const videoConferenceCancel = (callId: string, workspace: ServerCalls) =>
	workspace.post('video-conference.cancel', { callId });

export const videoConferenceInfo = (callId: string, workspace: ServerCalls) =>
	workspace.get('video-conference.info', { callId }, conferenceInfo);

export const videoConferenceGetCapabilities = (workspace: ServerCalls) =>
	workspace.get('video-conference.capabilities', {}, replyWith({ providerName: text }), { isUrgent: true });

/** An address by which somebody without an account can join. */
export const videoConferenceGuestLink = (callId: string, audioOnly: boolean, workspace: ServerCalls) =>
	workspace.post('video-conference.guestLink', { callId, audioOnly }, replyWith({ url: text }));

/** Tells a workspace before 5.0.0 that the room's conference still goes on. */
export const updateJitsiTimeout = (roomId: string, workspace: ServerCalls) =>
	workspace.post('video-conference/jitsi.update-timeout', { roomId });

/** Tells the other side of a call what the user does about it. */
export const notifyUser = (userId: string, message: VideoConfMessage, workspace: ServerCalls) =>
	workspace.urgentCall('stream-notify-user', [`${userId}/video-conference`, message]);
