/*
 * Builds the main list of the room's actions. A livechat gets at most one row, for canned
 * responses, while another room gets its lists, sharing, settings and conversions as far as they
 * apply to it. Several of the helpers decide for themselves, from the same spread props, whether
 * they appear. The isWarned flag disables most rows together, and the changes to a team are
 * carried out by the operations passed in as team.
 */
import * as List from '@/containers/List';
import { canAutoTranslate } from '@/helpers/roomRights';
import { isTeamRoom } from '@/helpers/rooms';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { events, logEvent } from '@/lib/log';
import { hasShareSheet, shareText } from '@/platform/shareSheet';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { Sdk } from '@/server/service';
import { getPermalinkChannel } from '@/services/messages/permalinks';
import { usePermissions } from '@/services/workspace/usePermissions';
import type { MessageListName, OmnichannelPermissions } from '../params';
import { ActionRow, ScreenRow } from './rows';
import type { RoomDetails } from './useRoomDetails';
import type { TeamOperations } from './useTeamOperations';

interface MainSectionProps extends RoomDetails {
	team: TeamOperations;
	permissions: OmnichannelPermissions;
}

/**
 * Conversions takes the answers apart by position, so a name put in the middle here would shift
 * the ones after it onto the wrong variables.
 */
const PERMISSIONS = ['edit-room', 'create-team', 'convert-team', 'move-room-to-team', 'add-team-channel'] as const;

/** What the room holds, the user's own settings for it, and what it can become. */
export function MainSection(props: MainSectionProps) {
	const { room, isGroup, canViewMembers, membersCount, joined, isWarned, isOmnichannelPreview, permissions } = props;
	const { rid, t } = room;
	// Both types get the conversions, and the member list if the user may view it. A room of
	// another type shows its members only as a group.
	const isChannel = t === 'c' || t === 'p';
	if (t === 'l') {
		// Returning null leaves no empty section with a lone separator behind.
		if (isOmnichannelPreview || !permissions.canViewCannedResponse) return null;
		return (
			<List.Section>
				<List.Separator />
				<ScreenRow title='Canned_Responses' icon='canned-response' screen='CannedResponsesListView' params={{ rid }} />
			</List.Section>
		);
	}
	// A membersCount of 0 leaves the subtitle out instead of showing a zero. A room with a prid
	// has no Discussions row, and the notification settings need a room that the user has joined.
	return (
		<List.Section>
			<List.Separator />
			{((isChannel && canViewMembers) || isGroup) && (
				<ScreenRow
					title='Members'
					subtitle={membersCount > 0 ? joinTexts('words', membersCount, i18n.t('members')) : undefined}
					icon='team'
					screen='RoomMembersView'
					params={{ rid, room, joined }}
					testID='room-actions-members'
				/>
			)}
			{!room.prid && (
				<ScreenRow
					title='Discussions'
					icon='discussions'
					disabled={isWarned}
					screen='DiscussionsView'
					params={{ rid, t }}
					testID='room-actions-discussions'
				/>
			)}
			<TeamChannels {...props} />
			<Messages name='Files' icon='attach' testID='room-actions-files' {...props} />
			<Messages name='Mentions' icon='mention' testID='room-actions-mentioned' {...props} />
			<Messages name='Starred' icon='star' testID='room-actions-starred' {...props} />
			<Share {...props} />
			<Messages name='Pinned' icon='pin' testID='room-actions-pinned' {...props} />
			{canAutoTranslate() && (
				<ScreenRow
					title='Auto_Translate'
					icon='language'
					disabled={isWarned}
					screen='AutoTranslateView'
					params={{ rid, room }}
					testID='room-actions-auto-translate'
				/>
			)}
			{joined && (
				<ScreenRow
					title='Notifications'
					icon='notification'
					disabled={isWarned}
					screen='NotificationPrefView'
					params={{ rid, room }}
					testID='room-actions-notifications'
				/>
			)}
			{isChannel && <Conversions {...props} />}
		</List.Section>
	);
}

interface MessagesProps extends RoomDetails {
	/**
	 * Serves three ends: it is the row's title, the param that tells MessagesView what to list,
	 * and the end of the event name that ScreenRow builds. Files is looked up as
	 * RA_GO_MESSAGESFILES, so a renamed list also changes which event is logged.
	 */
	name: MessageListName;
	icon: 'attach' | 'mention' | 'star' | 'pin';
	testID: string;
}

const Messages = ({ room: { rid, t }, isWarned, name, icon, testID }: MessagesProps) => (
	<ScreenRow
		title={name}
		icon={icon}
		disabled={isWarned}
		screen='MessagesView'
		params={{ rid, t, name }}
		testID={testID}
	/>
);

function TeamChannels({ room: { teamId }, joined, isWarned }: RoomDetails) {
	const open = useOpenScreen('TeamChannelsView');
	if (!open || !teamId || !isTeamRoom({ teamId, joined })) return null;
	const press = () => {
		// An ActionRow logs nothing by itself, so it is done here. A ScreenRow would look for
		// RA_GO_TEAMCHANNELS instead of this event.
		logEvent(events.ROOM_GO_TEAM_CHANNELS);
		open({ teamId, joined });
	};
	return (
		<ActionRow title='Channels' icon='channel-public' disabled={isWarned} onPress={press} testID='room-actions-teams' />
	);
}

function Share({ room, isWarned }: RoomDetails) {
	// Without a share sheet on the platform the row would have nothing to open.
	if (!hasShareSheet()) return null;
	const share = async () => {
		logEvent(events.RA_SHARE);
		// When there is no link, the press ends here with nothing but the log.
		const link = getPermalinkChannel(room, connectedWorkspace());
		// Who closes the sheet without a choice has changed their mind.
		if (link) await shareText(link).catch(() => undefined);
	};
	return <ActionRow title='Share' icon='share' disabled={isWarned} onPress={share} testID='room-actions-share' />;
}

/** A channel can become a team or join one; a team can become a channel again. */
function Conversions({ room, isStored, isWarned, team }: MainSectionProps) {
	const [canEdit, canCreateTeam, canConvertTeam, canMove, canAdd] = usePermissions(PERMISSIONS, room.rid);
	// The right to edit the room is needed on top of the right to the single conversion, and a
	// room that isn't stored can't be converted from here.
	if (!isStored || !canEdit) return null;
	// A set teamMain takes Convert_to_Team away and makes Convert_to_Channel possible, and a
	// teamId takes Move_to_Team away. Which right allows the move depends on the server: on 6.9.0
	// it is add-team-channel, from 7.0.0 on it is move-room-to-team.
	return (
		<>
			{canCreateTeam && !room.teamMain && (
				<ActionRow
					title='Convert_to_Team'
					icon='teams'
					disabled={isWarned}
					onPress={team.convertToTeam}
					testID='room-actions-convert-to-team'
				/>
			)}
			{(Sdk.isAtLeast('7.0.0') ? canMove : canAdd) && !room.teamId && (
				<ActionRow
					title='Move_to_Team'
					icon='channel-move-to-team'
					disabled={isWarned}
					onPress={team.moveToTeam}
					testID='room-actions-move-to-team'
				/>
			)}
			{canConvertTeam && room.teamMain && (
				<ActionRow
					title='Convert_to_Channel'
					icon='channel-public'
					disabled={team.loading || isWarned}
					onPress={team.convertTeamToChannel}
				/>
			)}
		</>
	);
}
