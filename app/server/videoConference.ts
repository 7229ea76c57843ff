/** Calls about video conferences. They catch nothing: whoever calls knows what to say. */
import * as v from 'valibot';
import type { VideoConfMessage } from '@/store/types';
import { replyWith } from './reply';
import { Sdk } from './service';

export const videoConferenceGetCapabilities = () =>
	Sdk.get('video-conference.capabilities', {}, replyWith({ providerName: v.optional(v.string()) }));

/** Tells the other side of a call what the user does about it. */
export const notifyUser = (userId: string, message: VideoConfMessage) =>
	Sdk.methodCall('stream-notify-user', `${userId}/video-conference`, message);
