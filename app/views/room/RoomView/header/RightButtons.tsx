/*
 * Decides which buttons stand at the right of the header for a room, a thread or a customer's
 * chat. The outer component rules out the cases without buttons and picks one of three sets; the
 * set for a room then checks settings, permissions and encryption for each button. A room that
 * can't be read keeps its buttons, but they are disabled, and one for encryption is put before
 * them. Buttons that lead to a screen take their way there from `useOpenScreen`, and some are left
 * out when there is none.
 */
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { useEncryptionProblem } from '@/encryption/useRoomWarnings';
import { useMasterDetail } from '@/helpers/masterDetail';
import { getRoomAccessibilityLabel } from '@/helpers/roomLabel';
import { getRoomTitle, getUidDirectMessage, isGroupChat, isInviteSubscription } from '@/helpers/rooms';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAfterPicture } from '@/platform/window/afterPicture';
import { usePermissions } from '@/services/workspace/usePermissions';
import { SubscriptionType } from '@/store/enums';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { useTheme } from '@/theme/ThemeContext';
import type { OmnichannelPermissions } from '@/views/roomInfo/params';
import type { RoomHandlers } from '../subjects/RoomHandlers';
import type { Room } from '../useRoom';
import { FollowButton } from './FollowButton';
import { HeaderCallButton } from './HeaderCallButton';
import { LivechatButton } from './LivechatButton';

interface RightButtonsProps extends Pick<RoomHandlers, 'toggleFollowThread' | 'closeEmojiAndAction'> {
	room: Room;
	tmid?: string;
	omnichannelPermissions: OmnichannelPermissions;
}

/** What there is to do in a room or a thread, beside its title. People look for the messages first. */
export function RightButtonsContainer({ room, tmid, toggleFollowThread, ...livechat }: RightButtonsProps) {
	const isAfterPicture = useAfterPicture();
	// Nothing is drawn until `useAfterPicture` says so, which keeps the hooks of all these buttons
	// from running before that. An invitation has no buttons at all.
	if (!isAfterPicture || isInviteSubscription(room)) return null;
	// The kind of room is checked before `tmid`, so a customer's chat shows its menu even if a
	// thread is given.
	const isLivechat = room.t === SubscriptionType.OMNICHANNEL;
	// The agent only looks at a chat that nobody has taken yet.
	if (isLivechat && room.status === 'queued') return null;
	return (
		<HeaderButton.Container>
			{isLivechat ? (
				<LivechatButton room={room} {...livechat} />
			) : tmid ? (
				<FollowButton tmid={tmid} toggleFollowThread={toggleFollowThread} />
			) : (
				<RoomButtons room={room} />
			)}
		</HeaderButton.Container>
	);
}

/** Nothing of a room that can't be read may be listed, nor said in a call. */
function RoomButtons({ room }: { room: Room }) {
	const { rid, t = '' } = room;
	const isMasterDetail = useMasterDetail();
	// Any problem that the hook reports counts, whatever its kind; the value itself isn't used
	// here.
	const isUnreadable = !!useEncryptionProblem(room);
	const hasThreads = useSetting('Threads_enabled');
	const ownId = useAppSelector(state => getUserSelector(state).id);
	const openThreads = useOpenScreen('ThreadMessagesView');
	const openSearch = useOpenScreen('SearchMessagesView');
	// Nobody can call themselves, so the direct room with one's own id has no call button. While
	// the user's id is unknown the room counts as somebody else's.
	const isOwnNotes = t === SubscriptionType.DIRECT && !!ownId && getUidDirectMessage(room) === ownId;

	function goThreadsView(): void {
		logEvent(events.ROOM_GO_THREADS);
		openThreads?.({ rid, t });
	}
	function goSearchView(): void {
		logEvent(events.ROOM_GO_SEARCH);
		// Beside the rooms list the search is told to show a button for closing and isn't given
		// the room's type; elsewhere it is the other way round.
		openSearch?.({ rid, ...(isMasterDetail ? { showCloseModal: true } : { t }) });
	}
	return (
		<>
			{isUnreadable && <EncryptionButton rid={rid} />}
			<NotificationsButton room={room} disabled={isUnreadable} />
			{!isOwnNotes && (
				<HeaderCallButton
					rid={rid}
					disabled={isUnreadable}
					accessibilityLabel={i18n.t('Call_room_name', { roomName: spokenName(room) })}
				/>
			)}
			{!!hasThreads && (
				<HeaderButton.Item
					iconName='threads'
					accessibilityLabel={threadsAccessibilityLabel(room)}
					disabled={isUnreadable}
					onPress={goThreadsView}
					badge={() => <ThreadsBadge room={room} />}
					testID='room-view-header-threads'
				/>
			)}
			<HeaderButton.Item
				iconName='search'
				accessibilityLabel={i18n.t('Search_Messages')}
				disabled={isUnreadable}
				onPress={goSearchView}
				testID='room-view-search'
			/>
		</>
	);
}

/**
 * Kept outside the component so that the hook gets the same array at each render.
 */
const ENCRYPTION = ['toggle-room-e2e-encryption'] as const;

function EncryptionButton({ rid }: { rid: string }) {
	// Without the permission the button is still shown, but disabled. Without a screen to open it
	// is left out, and that check has to come after both hooks.
	const [mayToggle] = usePermissions(ENCRYPTION, rid);
	const open = useOpenScreen('E2EEToggleRoomView');
	if (!open) return null;
	return (
		<HeaderButton.Item
			iconName='encrypted'
			accessibilityLabel={i18n.t('Encrypted')}
			disabled={!mayToggle}
			onPress={() => open({ rid })}
			testID='room-view-header-encryption'
		/>
	);
}

/** Shows where the user would miss something, and leads to what can be done about it. */
function NotificationsButton({ room, disabled }: { room: Room; disabled: boolean }) {
	const { colors } = useTheme();
	const hasIssues = useAppSelector(state => state.troubleshootingNotification.issuesWithNotifications);
	const openTroubleshooting = useOpenScreen('PushTroubleshootView');
	const openPreferences = useOpenScreen('NotificationPrefView');
	// Trouble with notifications alone decides when there is any: if its screen is missing,
	// nothing is shown, even for a room with `disableNotifications` and a screen for preferences.
	// Without trouble both of those are needed. A room without an `id` never gets the button.
	if (!room.id || !(hasIssues ? openTroubleshooting : room.disableNotifications && openPreferences)) return null;
	return (
		<HeaderButton.Item
			iconName='notification-disabled'
			accessibilityLabel={i18n.t('Notifications')}
			color={hasIssues ? colors.fontDanger : colors.fontDefault}
			disabled={disabled}
			onPress={() => (hasIssues ? openTroubleshooting?.() : openPreferences?.({ rid: room.rid, room }))}
			testID='room-view-push-troubleshoot'
		/>
	);
}

/**
 * The badge gets all three lists and not a count, as the label does, so that a mention can be told
 * from other unread threads.
 */
const ThreadsBadge = ({ room: { tunread, tunreadUser, tunreadGroup } }: { room: Room }) => (
	<HeaderButton.BadgeUnread tunread={tunread} tunreadUser={tunreadUser} tunreadGroup={tunreadGroup} />
);

/**
 * The most pressing kind wins and gives its own count, not the total: with `tunread` of 3,
 * `tunreadGroup` of 2 and `tunreadUser` of 1 the label says 1. An empty `tunread` gives the plain
 * label, whatever the other two hold.
 */
function threadsAccessibilityLabel({ tunread, tunreadUser, tunreadGroup }: Room): string {
	if (!tunread?.length) return i18n.t('Threads');
	if (tunreadUser?.length) return i18n.t('Threads_dm_unread', { unread: tunreadUser.length });
	if (tunreadGroup?.length) return i18n.t('Threads_group_unread', { unread: tunreadGroup.length });
	return i18n.t('Threads_unread', { unread: tunread.length });
}

/** People are called by their names, all others by what kind of room they are in. */
function spokenName(room: Room): string {
	const { t, status, teamMain } = room;
	// A group chat can have the direct type too, so the type alone doesn't show that there is one
	// person to name.
	const isGroup = isGroupChat(room);
	return t === SubscriptionType.DIRECT && !isGroup
		? getRoomTitle(room)
		: getRoomAccessibilityLabel({ type: t, status, teamMain, isGroupChat: isGroup });
}
