/** What a screen reader says where others see a room's icon. */
import i18n from '@/i18n';
import { capitalize } from '@/lib/text';
import { SubscriptionType } from '@/store/enums';
import { getPresence } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';

interface RoomKind {
	/** The room's type letter, or "discussion" for a room that belongs to another one. */
	type?: string | null;
	isGroupChat?: boolean;
	/** The presence of the other person of a direct message, when it is known already. */
	status?: string | null;
	teamMain?: boolean | null;
}

export function getRoomAccessibilityLabel({
	type,
	userId,
	isGroupChat,
	status,
	teamMain
}: RoomKind & { userId?: string | null }): string {
	const isDirect = type === SubscriptionType.DIRECT;
	if (isDirect && !isGroupChat && userId && status) {
		return i18n.t(capitalize(status), { defaultValue: status });
	}
	if (type === SubscriptionType.OMNICHANNEL) return i18n.t('Omnichannel');
	if (teamMain) return i18n.t(type === SubscriptionType.GROUP ? 'Private_team' : 'Team');
	if (type === 'discussion') return i18n.t('Discussion');
	if (type === SubscriptionType.CHANNEL) return i18n.t('Public_channel');
	return i18n.t(isDirect && isGroupChat ? 'Message' : 'Private_channel');
}

/** The same, with the other person's presence as it changes. The caller redraws only when the words do. */
export const useStatusAccessibilityLabel = ({
	roomUserId: userId,
	prid,
	type,
	status,
	...room
}: RoomKind & { roomUserId?: string | null; prid?: string | null }): string =>
	useAppSelector(state =>
		getRoomAccessibilityLabel({
			...room,
			type: prid ? 'discussion' : type,
			userId,
			status: status ?? getPresence(state, userId)
		})
	);
