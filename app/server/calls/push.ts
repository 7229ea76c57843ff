/** What the workspace says about its push notifications. The tokens are handed over in services/session/push. */
import * as v from 'valibot';
import type { ServerCalls } from '@/server/serverCalls';
import { replyWith } from './reply';

/** Has the workspace send one to each of the user's devices. */
export const pushTest = (workspace: ServerCalls) =>
	workspace.post('push.test', undefined, replyWith({ tokensCount: v.optional(v.number()) }));

export const pushInfo = (workspace: ServerCalls) =>
	workspace.get(
		'push.info',
		{},
		replyWith({ pushGatewayEnabled: v.optional(v.boolean()), defaultPushGateway: v.optional(v.boolean()) })
	);
