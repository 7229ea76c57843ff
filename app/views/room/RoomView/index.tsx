/*
 * Decides what fills the room pane and wires it together. The route's params lead either to the
 * empty pane or to an open room, whose state and refs come from one hook and are handed on to a
 * row of hooks, each of which contributes some actions. These actions are merged into one set of
 * handlers and reach composer, list and rows through providers instead of through props at each
 * level. Depending on the room's state an invitation or a notice about encryption takes the place
 * of the messages, while the hooks keep running.
 */
import { useMemo } from 'react';
import { MessageComposerProvider, useComposerText } from '@/containers/MessageComposer/composerStore';
import { MessageRoomProvider } from '@/containers/room/MessageRoomProvider';
import { RoomProviders } from '@/containers/room/RoomContext';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { useEncryptionProblem } from '@/encryption/useRoomWarnings';
import { canAutoTranslate } from '@/helpers/roomRights';
import { getRoomTitle, hiddenSystemMessages } from '@/helpers/rooms';
import { tellUnsentText } from '@/helpers/unsentText';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { closeBanner } from '@/services/rooms/closeBanner';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { useTheme } from '@/theme/ThemeContext';
import type { OpenRoomParams } from '../params';
import { Banner } from './Banner';
import { EncryptedRoom } from './EncryptedRoom';
import { RoomInvitation } from './InvitedRoom';
import { MessageList } from './MessageList';
import { EmptyRoom } from './MessageList/EmptyRoom';
import type { MessageRow } from './MessageList/useMessages';
import { MissingRoomE2EEKey } from './MissingRoomE2EEKey';
import { RoomFooter } from './RoomFooter';
import { RoomRow, RowSurroundingsContext } from './RoomRow';
import { useAppActions } from './subjects/useAppActions';
import { useAttachmentViewer } from './subjects/useAttachmentViewer';
import { useAutocompleteNotice } from './subjects/useAutocompleteNotice';
import { useBroadcastReplies } from './subjects/useBroadcastReplies';
import { useDiscussions } from './subjects/useDiscussions';
import { useEncryptionGuide } from './subjects/useEncryptionGuide';
import { useEnterCall } from './subjects/useEnterCall';
import { useFailedMessages } from './subjects/useFailedMessages';
import { useJump } from './subjects/useJump';
import { useMessageMenu } from './subjects/useMessageMenu';
import { useReactions } from './subjects/useReactions';
import { useRoomInfo } from './subjects/useRoomInfo';
import { useThreads } from './subjects/useThreads';
import { useWriting } from './subjects/useWriting';
import { UploadProgress } from './UploadProgress';
import { useInAppFeedback } from './useInAppFeedback';
import { useLeaveWhenBarred } from './useLeaveWhenBarred';
import { useLeaveWhenRemoved } from './useLeaveWhenRemoved';
import { useOmnichannelPermissions } from './useOmnichannelPermissions';
import { useEmptyHeader, useRoomHeader } from './useRoomHeader';
import { useReadingWithKey } from './useRoomLoad';
import { useRoomScreen } from './useRoomScreen';
import { useSilenceAfterwards } from './useSilenceAfterwards';

/** A room or one of its threads; beside the rooms list also the empty pane before a room is chosen. */
export function RoomView() {
	const { params } = useAppRoute<'RoomView'>();
	// The two cases are separate components because they call different hooks; a change between
	// them mounts a new tree.
	if (!params?.rid) return <NoRoom />;
	// The composer's provider stands above OpenRoom, not inside it, because OpenRoom itself reads
	// and sets the composer's text. The rid is repeated in the params since the check above has
	// narrowed its type.
	return (
		<MessageComposerProvider rid={params.rid} tmid={params.tmid}>
			<OpenRoom params={{ ...params, rid: params.rid }} />
		</MessageComposerProvider>
	);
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
	// The screen object carries what the parts share: the refs of composer and list, the store of
	// the current action, the workspace and whether the history is complete. The hooks below take
	// it whole.
	const { screen, room, joined, setJoined, loading, lastSeen, isInvitation } = useRoomScreen(params);
	const composerText = useComposerText();
	const { isAutocompleteVisible, updateAutocompleteVisible } = useAutocompleteNotice();
	const omnichannelPermissions = useOmnichannelPermissions(room);
	// Of two actions with the same name the later one would win, so names have to be unique across
	// these hooks. The object is built anew on each render.
	const subjects = {
		...useWriting(screen),
		...useThreads(screen),
		...useDiscussions(),
		...useJump(screen),
		...useFailedMessages(screen),
		...useBroadcastReplies(),
		...useAttachmentViewer(params),
		...useAppActions(screen),
		...useReactions(screen),
		...useEncryptionGuide(),
		...useEnterCall(room),
		...useRoomInfo(room, joined, omnichannelPermissions),
		closeBanner: () => void closeBanner(rid, screen.workspace)
	};
	// The menu gets the subjects because its entries call them, so it has to come after them. The
	// stable handlers matter for the memo below, which depends on one of them and would be useless
	// if that changed on each render.
	const handlers = useStableHandlers({ ...subjects, ...useMessageMenu(screen, subjects) });
	const encryptionProblem = useEncryptionProblem(room);
	const user = useAppSelector(getUserSelector);
	const baseUrl = useAppSelector(({ server }) => server.server);
	const groupingPeriod = useSetting('Message_GroupingPeriod');
	const hasReadReceipts = useSetting('Message_Read_Receipt_Enabled');
	const hideSystemMessages = hiddenSystemMessages(room, useSetting('Hide_System_Messages'));
	const { showMessageActions } = handlers;
	// The value of a context: a new object would render all rows that read it again, so it is kept
	// until the room, the last seen time or the handler changes.
	const surroundings = useMemo(
		// Who isn't in the room can do nothing there.
		() => ({ room, lastSeen, onLongPress: room.id ? showMessageActions : undefined }),
		[room, lastSeen, showMessageActions]
	);
	// These hooks stand before the early returns below. React needs the same hooks on each render,
	// and header and leaving have to work while an invitation or a notice about encryption is
	// shown as well.
	useRoomHeader(room, params, omnichannelPermissions, handlers);
	useReadingWithKey(room);
	useLeaveWhenRemoved(room, screen.composer, tmid);
	useLeaveWhenBarred();
	useInAppFeedback(tmid);
	useSilenceAfterwards(rid, tmid);

	/** The text of a file that isn't sent after all. Only where it was written somebody may go on with it. */
	function giveBack(text: string, file: { name?: string | null; tmid?: string | null }): void {
		// A file outside a thread may have null as its tmid, while the screen of the room has
		// undefined, so both are brought to undefined before they are compared. Without a mounted
		// composer there is nowhere to put the text.
		const isHere = (file.tmid || undefined) === tmid && !!screen.composer.current;
		// During an edit the composer holds the words of an existing message, which must not be
		// mixed with these. Otherwise the text goes below what is already there: "Hi" and "My
		// garden" become two lines, and an empty composer gets "My garden" without a blank line
		// before it.
		if (isHere && screen.actionStore.getState().action?.kind !== 'edit')
			composerText.set([composerText.trimmed, text].filter(Boolean).join('\n'));
		else tellUnsentText(text, file.name ?? '');
	}

	// The order counts. An encrypted room to which the user is only invited can have an encryption
	// problem too, and the invitation has to be answered first.
	if (isInvitation) return <RoomInvitation room={room} />;
	// A missing key has a screen of its own; any other problem falls through to the general one.
	if (encryptionProblem === 'missing-key') return <MissingRoomE2EEKey />;
	if (encryptionProblem) return <EncryptedRoom roomName={getRoomTitle(room)} />;
	// Both providers spread the handlers first, so a prop written out after them wins over a
	// handler of the same name. The banner is left out in threads and for those who aren't in the
	// room. Read receipts are off in federated rooms, whatever the setting says.
	return (
		<RoomProviders
			{...handlers}
			store={screen.actionStore}
			rid={rid}
			t={room.t}
			room={room}
			tmid={tmid}
			sharing={false}
			isAutocompleteVisible={isAutocompleteVisible}
			updateAutocompleteVisible={updateAutocompleteVisible}
		>
			<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }} testID='room-view'>
				{room.id && !tmid && (
					<Banner
						title={i18n.t('Announcement')}
						text={room.announcement}
						bannerClosed={room.bannerClosed}
						closeBanner={handlers.closeBanner}
					/>
				)}
				<MessageRoomProvider
					{...handlers}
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
							ref={screen.list}
							rid={rid}
							t={room.t ?? ''}
							tmid={tmid}
							lastSeen={lastSeen}
							isComplete={screen.isComplete}
							renderRow={renderRow}
							hideSystemMessages={hideSystemMessages}
							showMessageInMainThread={user.showMessageInMainThread ?? false}
						/>
					</RowSurroundingsContext>
				</MessageRoomProvider>
				<UploadProgress rid={rid} giveBack={giveBack} />
				<RoomFooter
					composer={screen.composer}
					room={room}
					joined={joined}
					loading={loading}
					onJoined={() => setJoined(true)}
				/>
			</SafeAreaContainer>
		</RoomProviders>
	);
}

/**
 * Defined outside the component, so the list gets the same function on each render. What rows need
 * beyond their message comes from RowSurroundingsContext. Without a highlightedId no row is
 * highlighted.
 */
const renderRow = (item: MessageRow, previousItem: MessageRow | undefined, highlightedId?: string) => (
	<RoomRow item={item} previousItem={previousItem} highlighted={item.id === highlightedId} />
);
