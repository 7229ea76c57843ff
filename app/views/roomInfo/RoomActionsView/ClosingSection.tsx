/*
 * Picks the last rows of the screen by the type of the room: block and report for a direct
 * message, leave for other joined rooms, and nothing for livechats, groups and rooms that aren't
 * joined. ClosingSection decides, while Person and Leave draw the rows and run their actions. The
 * main room of a team is left through the team operations, and another room through the store
 * after a confirmation.
 */
import { useStore } from 'react-redux';
import * as List from '@/containers/List';
import { showConfirmationAlert, tellFailure } from '@/helpers/alerts';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { toggleBlockUser } from '@/server/calls/members';
import type { UserInfo } from '@/server/calls/users';
import { Sdk } from '@/server/service';
import { leaveRoom } from '@/store/actions/room';
import { ERoomType } from '@/store/enums';
import { ActionRow, ScreenRow } from './rows';
import type { RoomDetails } from './useRoomDetails';
import type { TeamOperations } from './useTeamOperations';

interface ClosingSectionProps extends RoomDetails {
	team: TeamOperations;
	member?: Partial<UserInfo>;
}

/** The ways to be rid of the room, or of somebody's messages. */
export function ClosingSection(props: ClosingSectionProps) {
	const { room, joined, isGroup } = props;
	if (!joined || room.t === 'l' || isGroup) return null;
	return room.t === 'd' ? <Person {...props} /> : <Leave {...props} />;
}

function Person({ room, peerId, member, itsMe }: ClosingSectionProps) {
	// The member handed to the screen comes first, and peerId from the room's details serves when
	// the member or its _id is missing. With neither there is nobody to block or report.
	const userId = member?._id ?? peerId;
	// Nobody needs to be kept from themselves.
	if (!userId || itsMe) return null;
	// The report screen needs a username, so without one only the block row is drawn.
	const username = member?.username ?? room.name;

	const toggleBlock = async () => {
		logEvent(events.RA_TOGGLE_BLOCK_USER);
		try {
			// The new state is the opposite of the room's present one: a blocker of true sends
			// false, and an unset one counts as not blocked and sends true.
			await toggleBlockUser(room.rid, userId, !room.blocker, Sdk);
		} catch (error) {
			logEvent(events.RA_TOGGLE_BLOCK_USER_F);
			tellFailure(error);
		}
	};
	return (
		<>
			<List.Section>
				<List.Separator />
				<ActionRow
					title={room.blocker ? 'Unblock' : 'Block'}
					icon='ignore'
					leadsOn={false}
					onPress={toggleBlock}
					testID='room-actions-block-user'
				/>
			</List.Section>
			{username && (
				<List.Section>
					<List.Separator />
					<ScreenRow
						title='Report'
						icon='warning'
						isDanger
						leadsOn={false}
						screen='ReportUserView'
						params={{ userId, username, name: member?.name ?? room.fname }}
						testID='room-actions-report-user'
					/>
				</List.Section>
			)}
		</>
	);
}

function Leave({ room, team }: ClosingSectionProps) {
	const { dispatch } = useStore();
	const leaveChannel = () =>
		showConfirmationAlert({
			message: i18n.t('Are_you_sure_you_want_to_leave_the_room', { room: getRoomTitle(room) }),
			confirmationText: i18n.t('Yes_action_it', { action: i18n.t('leave') }),
			// Nothing is dispatched until the user confirms.
			onPress: () => dispatch(leaveRoom(ERoomType.c, room))
		});
	return (
		<List.Section>
			<List.Separator />
			<ActionRow
				title='Leave'
				icon='logout'
				isDanger
				disabled={team.loading}
				onPress={room.teamMain ? team.leaveTeam : leaveChannel}
				testID='room-actions-leave-channel'
			/>
		</List.Section>
	);
}
