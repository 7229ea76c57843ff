/*
 * Feeds the searchable header of the team screen with a title, a create button and logging, and
 * returns the search state to the screen. The create button needs an opener for the add screen and
 * at least one right to add rooms. The title leads to the room actions if that screen can be
 * opened. Until the team is found the title is empty and presses do nothing.
 */
import { useCallback } from 'react';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { RoomHeaderContainer } from '@/containers/RoomHeader';
import { getRoomTitle } from '@/helpers/rooms';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import type { KnownRoom } from '@/views/roomInfo/params';
import { useSearchableHeader } from '@/views/roomInfo/useSearchableHeader';
import { useMayAddRooms } from '../useMayAddRooms';

/** The team's name and what can be done here, or the field to search its rooms by name. */
export function useTeamHeader(team: KnownRoom | undefined, joined: boolean) {
	const { createNew, addExisting } = useMayAddRooms(team);
	const addRooms = useOpenScreen('AddChannelTeamView');
	const openActions = useOpenScreen('RoomActionsView');
	const showCreate = !!addRooms && (createNew || addExisting);
	// Kept as a boolean so that the header title depends on whether there is an opener, not on the
	// function's identity.
	const hasActions = !!openActions;
	const title = team ? getRoomTitle(team) : '';

	// The header callbacks below list these handlers as dependencies; functions made anew on each
	// render would rebuild the header each time.
	const { goRoomActionsView, goAddChannel } = useStableHandlers({
		goRoomActionsView() {
			logEvent(events.TC_GO_ACTIONS);
			if (team) openActions?.({ rid: team.rid, t: team.t ?? '', room: team, joined });
		},
		goAddChannel() {
			// Passes the main room's rid and type along, because the next screen works out the
			// rights from them again.
			if (team) addRooms?.({ teamId: team.teamId ?? '', rid: team.rid, t: team.t ?? '' });
		}
	});

	return useSearchableHeader({
		title,
		left: null,
		headerTitle: useCallback(
			() => (
				<RoomHeaderContainer
					title={title}
					subtitle={team?.topic}
					type={team?.t}
					teamMain
					onPress={hasActions ? goRoomActionsView : undefined}
				/>
			),
			[title, team, hasActions, goRoomActionsView]
		),
		buttons: useCallback(
			() =>
				showCreate && (
					<HeaderButton.Item
						iconName='create'
						accessibilityLabel={i18n.t('Add_Channel_to_Team')}
						onPress={goAddChannel}
						testID='team-channels-view-create'
					/>
				),
			[showCreate, goAddChannel]
		),
		buttonTestID: 'team-channels-view-search',
		fieldTestID: 'team-channels-view-search-header',
		onToggle: isSearching => logEvent(isSearching ? events.TC_SEARCH : events.TC_CANCEL_SEARCH)
	});
}
