/*
 * Shows the rooms of one team in pages, or those that a search finds. The team's stored main room
 * feeds both the header and the long-press menu, while the header holds the search state whose
 * text goes to useTeamRooms. That hook keeps the full and the found list side by side, and
 * isSearching picks the one to show. When opening a room fails, readAgain reloads both.
 */
import { useCallback } from 'react';
import { FlatList } from 'react-native';
import { BackgroundContainer } from '@/containers/BackgroundContainer';
import { endOfPages } from '@/containers/PageFooter';
import { RoomItemContainer } from '@/containers/RoomItem';
import { useGetItemLayout } from '@/containers/RoomItem/useRowHeight';
import { useRowLook } from '@/containers/RoomItem/useRowLook';
import { useRowWidth } from '@/containers/RoomItem/useRowWidth';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { useOpenRoom } from './useOpenRoom';
import { useRoomMenu } from './useRoomMenu';
import { useTeam } from './useTeam';
import { useTeamHeader } from './useTeamHeader';
import { type ListedTeamRoom, useTeamRooms } from './useTeamRooms';

/** The rooms of a team, also those that the user may join. */
export function TeamChannelsView() {
	const { teamId, joined } = useAppRoute<'TeamChannelsView'>().params;
	const team = useTeam(teamId);
	const { isSearching, searchText } = useTeamHeader(team, joined);
	const rooms = useTeamRooms(teamId, searchText);
	const onLongPress = useRoomMenu(team, rooms);
	// While the search is open with nothing typed, the empty text is blank too: no search has run,
	// so "no channels" would be a false answer.
	return (
		<SafeAreaContainer testID='team-channels-view'>
			<Rooms
				list={isSearching ? rooms.found : rooms.all}
				emptyText={isSearching && !searchText ? '' : i18n.t('No_channels_in_team')}
				onLongPress={onLongPress}
				onRefused={rooms.readAgain}
			/>
		</SafeAreaContainer>
	);
}

interface RoomsProps {
	list: ReturnType<typeof useTeamRooms>['all'];
	emptyText: string;
	onLongPress: (room: ListedTeamRoom) => void;
	onRefused: () => void;
}

function Rooms({ list, emptyText, onLongPress, onRefused }: RoomsProps) {
	const { items, isComplete, hasFailed } = list;
	const renderItem = useRenderRoom(onLongPress, onRefused);
	const getItemLayout = useGetItemLayout();
	// A failure without items goes on to the list, because the empty text would claim that the
	// team has no rooms.
	if (!items.length && !hasFailed) return <BackgroundContainer loading={!isComplete} text={emptyText} />;
	return (
		<FlatList
			data={items}
			keyExtractor={({ _id }) => _id}
			renderItem={renderItem}
			getItemLayout={getItemLayout}
			{...endOfPages(list)}
			keyboardShouldPersistTaps='always'
		/>
	);
}

function useRenderRoom(onLongPress: RoomsProps['onLongPress'], onRefused: () => void) {
	const look = useRowLook();
	const width = useRowWidth();
	// onLongPress is a new function on each render. As a direct dependency of the callback below
	// it would change renderItem every time, and the rows would render again.
	const handlers = useStableHandlers({ onPress: useOpenRoom(onRefused), onLongPress });
	return useCallback(
		({ item }: { item: ListedTeamRoom }) => (
			<RoomItemContainer
				item={item}
				{...look}
				width={width}
				swipeEnabled={false}
				autoJoin={item.teamDefault}
				onPress={() => handlers.onPress(item)}
				onLongPress={() => handlers.onLongPress(item)}
			/>
		),
		[look, width, handlers]
	);
}
