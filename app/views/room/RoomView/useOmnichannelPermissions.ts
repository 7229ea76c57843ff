/*
 * Works out four rights over a customer's chat from permissions, a setting, the stored room and
 * the workspace's routing. The hooks run in every room, as React demands, but get undefined or
 * false outside such chats, where the result is an empty object. The answer about the queue is
 * kept per workspace outside React, so the next chat starts with the last one known.
 */
import { useMemo } from 'react';
import { useAnswer } from '@/lib/react/useAnswer';
import { getRoutingConfig } from '@/server/calls/livechat';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { useWorkspace } from '@/server/useWorkspace';
import { isAnswered } from '@/services/rooms/useLivechatActions';
import { usePermissions } from '@/services/workspace/usePermissions';
import { SubscriptionType } from '@/store/enums';
import { useSetting } from '@/store/useSetting';
import type { OmnichannelPermissions } from '@/views/roomInfo/params';
import { useStoredRoom } from '@/views/roomInfo/useStoredRoom';
import type { Room } from './useRoom';

const PERMISSIONS = ['transfer-livechat-guest', 'view-canned-responses'] as const;
const LAST_MESSAGE = ['last_message', 'on_hold'];

/** What the user may do with a customer's chat; nothing in any other room. */
export function useOmnichannelPermissions({ rid, t }: Room): OmnichannelPermissions {
	const isLivechat = t === SubscriptionType.OMNICHANNEL;
	const [canForwardGuest, canViewCannedResponse] = usePermissions(PERMISSIONS, isLivechat ? rid : undefined);
	const canReturnQueue = useCanReturnQueue(isLivechat);
	const mayHold = useSetting('Livechat_allow_manual_on_hold');
	const chat = useStoredRoom(isLivechat ? rid : undefined, LAST_MESSAGE);
	// A chat that is on hold already gives false, whatever the setting says.
	const canPlaceLivechatOnHold = !!mayHold && !!chat && isAnswered(chat) && !chat.onHold;
	return useMemo(
		() => (isLivechat ? { canForwardGuest, canViewCannedResponse, canReturnQueue, canPlaceLivechatOnHold } : {}),
		[isLivechat, canForwardGuest, canViewCannedResponse, canReturnQueue, canPlaceLivechatOnHold]
	);
}

/** What each has said last: a strict workspace soon stops answering an agent who opens one chat after another. */
const returnsQueue = new WeakMap<ConnectedWorkspace, boolean>();

function useCanReturnQueue(isLivechat: boolean): boolean {
	const workspace = useWorkspace();
	// The answer is read from the map below, so the former one holds while a new one is awaited.
	useAnswer(() => isLivechat && askWhetherItReturns(workspace), [workspace, isLivechat]);
	// Before the first answer the map gives undefined, which counts as false.
	return isLivechat && !!returnsQueue.get(workspace);
}

async function askWhetherItReturns(workspace: ConnectedWorkspace): Promise<boolean> {
	const config = await getRoutingConfig(workspace);
	// Reached only once the call has succeeded; a failed one leaves the former answer in place.
	returnsQueue.set(workspace, !!config?.returnQueue);
	return !!config?.returnQueue;
}
