/** What somebody sees of a room that they have yet to join, and how they answer. */
import type { Person } from '@/database/models/values';
import type { RoomFields } from '@/database/models/workspace/Subscription';
import { showErrorAlertWithEMessage } from '@/helpers/alerts';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import log from '@/lib/log';
import { sendInvitationReply } from '@/server/calls/invites';
import { carriedOut } from '@/server/calls/reply';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { SubscriptionType } from '@/store/enums';

const NAME_LENGTH = 30;

export interface Invitation {
	readonly title: string;
	readonly description: string;
	readonly inviter?: Person | null;
	/** These resolve with whether the workspace has taken the answer. */
	accept(): Promise<boolean>;
	reject(): Promise<boolean>;
}

export function getInvitationData(subscription: RoomFields & { readonly id?: string }): Invitation {
	const { id = '', t, inviter } = subscription;
	const isDirect = t === SubscriptionType.DIRECT;
	const room_name = getRoomTitle(subscription).slice(0, NAME_LENGTH);
	return {
		title: isDirect ? i18n.t('invited_room_title_dm') : i18n.t('invited_room_title_channel', { room_name }),
		description: i18n.t(isDirect ? 'invited_room_description_dm' : 'invited_room_description_channel'),
		inviter,
		accept: () => replyRoomInvite(id, 'accept'),
		reject: () => replyRoomInvite(id, 'reject')
	};
}

/** What follows comes with the room's own change. Never rejects. */
async function replyRoomInvite(roomId: string, action: 'accept' | 'reject'): Promise<boolean> {
	try {
		return await carriedOut(sendInvitationReply(roomId, action, connectedWorkspace()));
	} catch (error) {
		showErrorAlertWithEMessage(error, '', i18n.t('error-invitation-reply-action'));
		log(error);
		return false;
	}
}
