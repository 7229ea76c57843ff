/*
 * Lets the user tick rooms and moves them into a team with one call. useMovableRooms supplies the
 * candidates, the debounced search text narrows what is shown, and the ticks live apart from both.
 * From these the screen derives the rooms still worth sending, which drive the check marks and the
 * header button alike. The button appears with the first tick, and a finished move resets the
 * navigation to the room screen.
 */
import { useCallback, useState } from 'react';
import { FlatList } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import * as List from '@/containers/List';
import { NothingFound } from '@/containers/NothingFound';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SearchBox } from '@/containers/SearchBox';
import { showErrorAlertWithEMessage } from '@/helpers/alerts';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { NavigationService, screenInFront, useAppRoute } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { withLoadingOverlay } from '@/lib/signals/loadingOverlay';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { wasDone } from '@/server/calls/reply';
import { addRoomsToTeam } from '@/server/calls/teams';
import { Sdk } from '@/server/service';
import { SubscriptionType } from '@/store/enums';
import { useTheme } from '@/theme/ThemeContext';
import { isNamed, useMovableRooms } from './useMovableRooms';

/**
 * Limits the rows shown, not the rooms that can be ticked: other searches bring up further ones.
 */
const MOST_ROOMS = 50;

/** Moves rooms of the user into a team. */
export function AddExistingChannelView() {
	const { teamId } = useAppRoute<'AddExistingChannelView'>().params;
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const [text, setText] = useState('');
	/** The ids of the ticked rooms, also of those that a later search doesn't show. */
	const [ticked, setTicked] = useState<readonly string[]>([]);
	const movable = useMovableRooms();
	// Filtering comes before the cut, so a search reaches past the first 50: of 120 rooms, a match
	// at place 90 still shows. The result stays undefined until the rooms are looked up, which
	// keeps NothingFound from showing too early.
	const data = movable?.filter(isNamed(text)).slice(0, MOST_ROOMS);
	// Checked against all movable rooms, not the shown ones. With a, b and c ticked and b moved by
	// somebody else meanwhile, a and c remain.
	const rooms = ticked.filter(id => movable?.some(({ rid }) => rid === id));
	const search = useDebounce(setText, textInputDebounceTime);
	useSubmitButton(teamId, rooms);

	function toggleChannel(rid: string): void {
		const isTicked = rooms.includes(rid);
		logEvent(isTicked ? events.AEC_REMOVE_CHANNEL : events.AEC_ADD_CHANNEL);
		// Starting from rooms instead of ticked also clears ids from the state that can no longer
		// be moved.
		setTicked(isTicked ? rooms.filter(id => id !== rid) : [...rooms, rid]);
	}

	return (
		<SafeAreaContainer testID='add-existing-channel-view'>
			<FlatList
				data={data}
				extraData={rooms}
				keyExtractor={({ id }) => id}
				ListHeaderComponent={<SearchBox onChangeText={search} testID='add-existing-channel-view-search' />}
				ListEmptyComponent={data && NothingFound}
				ItemSeparatorComponent={List.Separator}
				renderItem={({ item }) => {
					const isTicked = rooms.includes(item.rid);
					return (
						<List.Item
							title={getRoomTitle(item)}
							translateTitle={false}
							numberOfLines={1}
							onPress={() => toggleChannel(item.rid)}
							additionalAccessibilityLabel={isTicked}
							additionalAccessibilityLabelCheck
							testID={`add-existing-channel-view-item-${item.name}`}
							left={() => (
								<List.Icon name={item.t === SubscriptionType.CHANNEL ? 'channel-public' : 'channel-private'} />
							)}
							right={() => (isTicked ? <List.Icon name='check' color={colors.fontHint} /> : null)}
						/>
					);
				}}
				keyboardShouldPersistTaps='always'
				contentContainerStyle={{ paddingBottom: bottom }}
			/>
		</SafeAreaContainer>
	);
}

function useSubmitButton(teamId: string, rooms: readonly string[]): void {
	const { submit } = useStableHandlers({ submit: () => void addRooms(teamId, rooms) });
	// Depends on how many rooms are ticked, not on which; the ids reach addRooms through submit.
	const right = useCallback(
		() =>
			rooms.length > 0 ? (
				<HeaderButton.Container>
					<HeaderButton.Item title={i18n.t('Next')} onPress={submit} testID='add-existing-channel-view-submit' />
				</HeaderButton.Container>
			) : null,
		[rooms.length, submit]
	);
	useSheetHeader({ title: i18n.t('Add_Existing_Channel'), right });
}

async function addRooms(teamId: string, rooms: readonly string[]): Promise<void> {
	logEvent(events.CT_ADD_ROOM_TO_TEAM);
	// Remembered before the wait, so that a late success doesn't pull the user away from a screen
	// opened meanwhile.
	const screen = screenInFront();
	try {
		const isDone = wasDone(await withLoadingOverlay(addRoomsToTeam({ teamId, rooms }, Sdk)));
		if (isDone && screen.isFocused()) NavigationService.resetTo('RoomView');
	} catch (error) {
		logEvent(events.CT_ADD_ROOM_TO_TEAM_F);
		log(error);
		showErrorAlertWithEMessage(error, i18n.t('Add_Existing_Channel'));
	}
}
