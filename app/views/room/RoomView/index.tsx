import { useMemo, useRef } from 'react';
import { MessageRoomProvider } from '@/containers/room/MessageRoomProvider';
import { RoomProviders } from '@/containers/room/RoomContext';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { canAutoTranslate } from '@/helpers/roomRights';
import { isInviteSubscription } from '@/helpers/rooms';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { useTheme } from '@/theme/ThemeContext';
import { MessageList, type MessageListHandle } from './MessageList';
import { EmptyRoom } from './MessageList/EmptyRoom';
import type { MessageRow } from './MessageList/useMessages';
import { RoomFooter } from './RoomFooter';
import { RoomRow, RowSurroundingsContext } from './RoomRow';
import { RoomState } from './RoomState';
import type { OpenRoomParams, RoomViewParams } from './roomParams';
import { useHiddenSystemMessages } from './useHiddenSystemMessages';
import { useInAppFeedback } from './useInAppFeedback';
import { useLeaveWhenRemoved } from './useLeaveWhenRemoved';
import { useEncryptionProblem, useRoom } from './useRoom';
import { useRoomHandlers } from './useRoomHandlers';
import { useEmptyHeader, useRoomHeader } from './useRoomHeader';
import { useRoomLoad, useRoomStream } from './useRoomLoad';

/** A room or one of its threads; beside the rooms list also the empty pane before a room is chosen. */
export function RoomView() {
	const { params } = useAppRoute<RoomViewParams | undefined>();
	return params?.rid ? <OpenRoom params={{ ...params, rid: params.rid }} /> : <NoRoom />;
}

function NoRoom() {
	const { colors } = useTheme();
	useEmptyHeader();
	return (
		<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }}>
			<EmptyRoom />
		</SafeAreaContainer>
	);
}

function OpenRoom({ params }: { params: OpenRoomParams }) {
	const { rid, tmid } = params;
	const { colors } = useTheme();
	const list = useRef<MessageListHandle>(null);
	const { room, joined, setJoined } = useRoom(params);
	const isInvitation = isInviteSubscription(room);
	const { loading, isComplete, lastSeen, setLastSeen } = useRoomLoad({ rid, t: room.t, tmid, isInvitation });
	const { composing, ...handlers } = useRoomHandlers({ params, room, list, isComplete, setJoined, setLastSeen });
	const encryptionProblem = useEncryptionProblem(room);
	const user = useAppSelector(getUserSelector);
	const baseUrl = useAppSelector(({ server }) => server.server);
	const groupingPeriod = useSetting('Message_GroupingPeriod');
	const hasReadReceipts = useSetting('Message_Read_Receipt_Enabled');
	const hideSystemMessages = useHiddenSystemMessages(room);
	const surroundings = useMemo(() => ({ room, lastSeen }), [room, lastSeen]);
	useRoomHeader(room, params);
	useRoomStream(rid, tmid);
	useLeaveWhenRemoved(room, tmid);
	useInAppFeedback(tmid);

	if (isInvitation) return <RoomState room={room} />;
	if (encryptionProblem) return <RoomState room={room} problem={encryptionProblem} />;
	return (
		<RoomProviders
			store={composing.actionStore}
			rid={rid}
			t={room.t}
			room={room}
			tmid={tmid}
			sharing={false}
			isAutocompleteVisible={composing.isAutocompleteVisible}
			{...handlers.forComposer}
		>
			<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }} testID='room-view'>
				<MessageRoomProvider
					{...handlers.forMessages}
					rid={rid}
					user={user}
					baseUrl={baseUrl}
					archived={room.archived ?? false}
					broadcast={room.broadcast ?? false}
					isThreadRoom={!!tmid}
					isReadReceiptEnabled={!!hasReadReceipts && !room.federated}
					Message_GroupingPeriod={groupingPeriod}
					autoTranslateRoom={canAutoTranslate() && !!room.autoTranslate}
					autoTranslateLanguage={room.autoTranslateLanguage || undefined}
				>
					<RowSurroundingsContext value={surroundings}>
						<MessageList
							ref={list}
							rid={rid}
							t={room.t ?? ''}
							tmid={tmid}
							lastSeen={lastSeen}
							renderRow={renderRow}
							hideSystemMessages={hideSystemMessages}
							showMessageInMainThread={user.showMessageInMainThread ?? false}
						/>
					</RowSurroundingsContext>
				</MessageRoomProvider>
				<RoomFooter
					composer={composing.composer}
					room={room}
					joined={joined}
					loading={loading}
					onJoin={handlers.joinRoom}
				/>
			</SafeAreaContainer>
		</RoomProviders>
	);
}

const renderRow = (item: MessageRow, previousItem: MessageRow | undefined, highlightedId?: string) => (
	<RoomRow item={item} previousItem={previousItem} highlighted={item.id === highlightedId} />
);
