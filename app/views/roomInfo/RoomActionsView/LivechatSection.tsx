import * as List from '@/containers/List';
import { showConfirmationAlert, tellFailure } from '@/helpers/alerts';
import { useMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import { NavigationService, ROOMS_LIST } from '@/lib/navigation/navigationService';
import { onHoldLivechat, returnLivechat } from '@/server/livechat';
import { wasDone } from '@/server/reply';
import { useCloseLivechat } from '@/services/rooms/useCloseLivechat';
import type { KnownRoom, OmnichannelPermissions } from '../params';
import { ActionRow, ScreenRow } from './rows';

interface LivechatSectionProps {
	room: KnownRoom;
	permissions: OmnichannelPermissions;
}

/** What an agent does with a customer's chat. */
export function LivechatSection({ room, permissions }: LivechatSectionProps) {
	const { rid, departmentId } = room;
	const isMasterDetail = useMasterDetail();
	const close = useCloseLivechat(room);

	const placeOnHold = async () => {
		try {
			if (wasDone(await onHoldLivechat(rid))) {
				NavigationService.navigate(isMasterDetail ? 'DrawerNavigator' : ROOMS_LIST);
			}
		} catch (error) {
			tellFailure(error);
		}
	};
	const askToPlaceOnHold = () =>
		showConfirmationAlert({
			message: i18n.t('Would_like_to_place_on_hold'),
			confirmationText: i18n.t('Yes'),
			onPress: placeOnHold
		});
	const askToReturn = () =>
		showConfirmationAlert({
			message: i18n.t('Would_you_like_to_return_the_inquiry'),
			confirmationText: i18n.t('Yes'),
			onPress: () => returnLivechat(rid, departmentId ?? undefined).catch(tellFailure)
		});

	return (
		<List.Section>
			<List.Separator />
			{permissions.canForwardGuest && (
				<ScreenRow title='Forward' icon='chat-forward' screen='ForwardLivechatView' params={{ rid }} />
			)}
			{permissions.canPlaceLivechatOnHold && (
				<ActionRow title='Place_chat_on_hold' icon='pause' onPress={askToPlaceOnHold} />
			)}
			{permissions.canReturnQueue && (
				<ActionRow title='Return_to_waiting_line' icon='move-to-the-queue' onPress={askToReturn} />
			)}
			{close && <ActionRow title='Close' icon='chat-close' isDanger onPress={close} />}
		</List.Section>
	);
}
