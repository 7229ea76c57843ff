/** What the workspace says about its push notifications. The tokens are handed over in services/session/push. */
import * as v from 'valibot';
import { Sdk } from '@/server/service';
import { replyWith } from './reply';

/** Has the workspace send one to each of the user's devices. */
export const pushTest = () => Sdk.post('push.test', undefined, replyWith({ tokensCount: v.optional(v.number()) }));

export const pushInfo = () =>
	Sdk.get(
		'push.info',
		{},
		replyWith({ pushGatewayEnabled: v.optional(v.boolean()), defaultPushGateway: v.optional(v.boolean()) })
	);
