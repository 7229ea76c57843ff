/*
 * Lists what an agent can do with a livechat. Forwarding, placing on hold and returning to the
 * queue each depend on a permission that the caller passes in, while closing is offered whenever
 * the section is drawn. The two livechat hooks provide the actions, and the rows only start them.
 */
import * as List from '@/containers/List';
import { useCloseLivechat } from '@/services/rooms/useCloseLivechat';
import { useLivechatActions } from '@/services/rooms/useLivechatActions';
import type { KnownRoom, OmnichannelPermissions } from '../params';
import { ActionRow, ScreenRow } from './rows';

interface LivechatSectionProps {
	room: KnownRoom;
	permissions: OmnichannelPermissions;
}

/** What an agent does with a customer's chat. */
export function LivechatSection({ room, permissions }: LivechatSectionProps) {
	const { rid } = room;
	// Called whatever the permissions say, as React's hooks must not be conditional.
	const { placeOnHold, returnToQueue } = useLivechatActions(room);
	const close = useCloseLivechat(room);

	return (
		<List.Section>
			<List.Separator />
			{permissions.canForwardGuest && (
				<ScreenRow title='Forward' icon='chat-forward' screen='ForwardLivechatView' params={{ rid }} />
			)}
			{permissions.canPlaceLivechatOnHold && (
				<ActionRow title='Place_chat_on_hold' icon='pause' onPress={placeOnHold} />
			)}
			{permissions.canReturnQueue && (
				<ActionRow title='Return_to_waiting_line' icon='move-to-the-queue' onPress={returnToQueue} />
			)}
			<ActionRow title='Close' icon='chat-close' isDanger onPress={close} />
		</List.Section>
	);
}
