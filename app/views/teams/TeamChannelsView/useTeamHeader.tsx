import { useLayoutEffect, useState } from 'react';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { RoomHeaderContainer } from '@/containers/RoomHeader';
import { SearchHeader } from '@/containers/SearchHeader';
import { getRoomTitle } from '@/helpers/rooms';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { dismissKeyboard } from '@/platform/input/keyboard';
import type { KnownRoom } from '@/views/roomInfo/params';
import { useMayAddRooms } from '../useMayAddRooms';

/** The team's name and what can be done here, or the field to search its rooms by name. */
export function useTeamHeader(team: KnownRoom | undefined, joined: boolean) {
	const navigation = useAppNavigation();
	const [isSearching, setIsSearching] = useState(false);
	const [searchText, setSearchText] = useState('');
	const search = useDebounce(setSearchText, textInputDebounceTime);
	const { createNew, addExisting } = useMayAddRooms(team);
	const addRooms = useOpenScreen('AddChannelTeamView');
	const openActions = useOpenScreen('RoomActionsView');
	const showCreate = !!addRooms && (createNew || addExisting);
	const hasActions = !!openActions;

	const handlers = useStableHandlers({
		onSearchPress() {
			logEvent(events.TC_SEARCH);
			setIsSearching(true);
		},
		onCancelSearchPress() {
			logEvent(events.TC_CANCEL_SEARCH);
			search.stop();
			dismissKeyboard();
			setIsSearching(false);
			setSearchText('');
		},
		goRoomActionsView() {
			logEvent(events.TC_GO_ACTIONS);
			if (team) openActions?.({ rid: team.rid, t: team.t ?? '', room: team, joined });
		},
		goAddChannel() {
			if (team) addRooms?.({ teamId: team.teamId ?? '', rid: team.rid, t: team.t ?? '' });
		}
	});

	useLayoutEffect(() => {
		if (isSearching) {
			navigation.setOptions({
				headerLeft: () => (
					<HeaderButton.Container left>
						<HeaderButton.Item
							iconName='close'
							accessibilityLabel={i18n.t('Close')}
							onPress={handlers.onCancelSearchPress}
						/>
					</HeaderButton.Container>
				),
				headerTitle: () => (
					<SearchHeader
						onSearchChangeText={search}
						onEscape={handlers.onCancelSearchPress}
						testID='team-channels-view-search-header'
					/>
				),
				headerRight: () => null
			});
			return;
		}
		const title = team ? getRoomTitle(team) : '';
		navigation.setOptions({
			title,
			headerLeft: undefined,
			headerTitle: () => (
				<RoomHeaderContainer
					title={title}
					subtitle={team?.topic}
					type={team?.t}
					teamMain
					onPress={hasActions ? handlers.goRoomActionsView : undefined}
				/>
			),
			headerRight: () => (
				<HeaderButton.Container>
					{showCreate && (
						<HeaderButton.Item
							iconName='create'
							accessibilityLabel={i18n.t('Add_Channel_to_Team')}
							onPress={handlers.goAddChannel}
							testID='team-channels-view-create'
						/>
					)}
					<HeaderButton.Item
						iconName='search'
						accessibilityLabel={i18n.t('Search')}
						onPress={handlers.onSearchPress}
						testID='team-channels-view-search'
					/>
				</HeaderButton.Container>
			)
		});
	}, [navigation, isSearching, team, showCreate, hasActions, search, handlers]);

	return { isSearching, searchText };
}
