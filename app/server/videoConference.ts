/** Calls about video conferences. They catch nothing: whoever calls knows what to say. */
import * as v from 'valibot';
import { replyWith } from './reply';
import { Sdk } from './service';

export const videoConferenceGetCapabilities = () =>
	Sdk.get('video-conference.capabilities', {}, replyWith({ providerName: v.optional(v.string()) }));
