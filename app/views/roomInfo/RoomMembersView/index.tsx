/*
 * Lists a room's members page by page, with a search and a choice between everybody and those
 * online. Both choices are state of the screen; with the room they go into the load function of
 * useMembers, so changing either gives usePages a new function to read with. The list's rows, its
 * end and its empty text all come from that one paged list. A press on a row opens the member
 * menu, which is also given the means to remove rows from the pages.
 */
import { memo, useCallback, useEffect, useRef, useState } from 'react';
import { FlatList, StyleSheet, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { showActionSheetRef } from '@/containers/ActionSheet';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import * as List from '@/containers/List';
import { endOfPages } from '@/containers/PageFooter';
import { Radio } from '@/containers/Radio';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SearchBox } from '@/containers/SearchBox';
import { UserItem } from '@/containers/UserItem';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { usePages } from '@/lib/react/usePages';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { getRoomMembers } from '@/server/calls/members';
import type { UserInfo } from '@/server/calls/users';
import { useWorkspace } from '@/server/useWorkspace';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { KnownRoom } from '../params';
import { useStoredRoom } from '../useStoredRoom';
import { ActionsSection } from './ActionsSection';
import { useMemberMenu } from './useMemberMenu';

/**
 * One constant for the request's limit, the page size told to usePages and the number of rows
 * drawn in a batch, because the three have to agree.
 */
const PAGE_SIZE = 25;

/** Who belongs to a room, and what the user may do with them. */
export function RoomMembersView() {
	const { params } = useAppRoute<'RoomMembersView'>();
	const { rid, joined } = params;
	// The stored row comes first, as it follows changes such as a new usersCount. The room from
	// the params serves until the row is read, or where there is none.
	const room = useStoredRoom(rid) ?? params.room;
	const [allUsers, setAllUsers] = useState(true);
	const [filter, setFilter] = useState('');
	const list = useMembers(room, allUsers, filter);
	const { items, isComplete, pages } = list;
	// The rows are memoized, and a new handler at each render would have all of them drawn again.
	// The stable one keeps its identity.
	const { onPressUser } = useStableHandlers({ onPressUser: useMemberMenu(room, pages.remove) });
	// Waits for a pause in typing, so that not every letter costs a request. Trimming makes 'ann '
	// the same filter as 'ann', and React then has no change of state to act on.
	const search = useDebounce((text: string) => setFilter(text.trim()), textInputDebounceTime);
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	useStatusFilter(allUsers, setAllUsers);

	return (
		<SafeAreaContainer testID='room-members-view'>
			<FlatList
				data={items}
				keyExtractor={({ _id }) => _id}
				renderItem={({ item }) => <Member member={item} onPress={onPressUser} />}
				ItemSeparatorComponent={List.Separator}
				ListHeaderComponent={
					<>
						<ActionsSection rid={rid} t={room.t} joined={joined} abacAttributes={room.abacAttributes} />
						<SearchBox onChangeText={search} testID='room-members-view-search' />
					</>
				}
				ListEmptyComponent={
					isComplete ? (
						<Text style={[styles.nobody, { color: colors.fontDefault }]}>{i18n.t('No_members_found')}</Text>
					) : null
				}
				{...endOfPages(list)}
				onEndReachedThreshold={0.1}
				windowSize={DRAWN_HEIGHTS}
				// The list asks for the next page only once it has drawn all of the last one.
				maxToRenderPerBatch={PAGE_SIZE}
				keyboardShouldPersistTaps='always'
				contentContainerStyle={{ paddingBottom: bottom }}
			/>
		</SafeAreaContainer>
	);
}

/** How many heights of the list are drawn. */
const DRAWN_HEIGHTS = 9;

/**
 * The members, page by page. They are read again when the user comes back, as after adding people, and when somebody joins
 * or leaves.
 */
function useMembers({ rid, t: roomType = '', usersCount }: KnownRoom, allUsers: boolean, filter: string) {
	const workspace = useWorkspace();
	// Its identity matters: it changes exactly when the room, its type, the filter, the status or
	// the workspace does. A value used inside but left out of the dependencies would go on being
	// sent in its old form.
	const load = useCallback(
		(skip: number) => {
			const type = allUsers ? 'all' : 'online';
			// Skip counts rows, not pages: with 25 to a page, a skip of 50 asks for the third one.
			return getRoomMembers({ rid, roomType, type, filter, skip, limit: PAGE_SIZE, allUsers }, workspace);
		},
		[rid, roomType, filter, allUsers, workspace]
	);
	const list = usePages<UserInfo>(load, PAGE_SIZE);
	const { reload, rowsMoved } = list.pages;

	const navigation = useAppNavigation();
	useEffect(() => {
		// Set by the first blur. A focus event that belongs to the opening of the screen therefore
		// reloads nothing, and the members aren't read twice at the start; every focus after a
		// blur does reload.
		let isBack = false;
		const stopBlur = navigation.addListener('blur', () => {
			isBack = true;
		});
		const stopFocus = navigation.addListener('focus', () => isBack && reload());
		// Both listeners go when the screen does, or when navigation or reload changes and the
		// effect adds them anew.
		return () => {
			stopBlur();
			stopFocus();
		};
	}, [navigation, reload]);

	// Starts with the count at the first render, so the effect's first run finds no difference and
	// leaves the pages alone.
	const countSeen = useRef(usersCount);
	useEffect(() => {
		// A count going from 12 to 13 means that rows may have shifted, and the skips of further
		// pages with them. A count that becomes known only later, from undefined to 12, is a
		// change too.
		if (usersCount !== countSeen.current) rowsMoved();
		countSeen.current = usersCount;
	}, [usersCount, rowsMoved]);

	return list;
}

/**
 * Drawn again only when its member or onPress is another object, or when the theme changes.
 */
const Member = memo(({ member, onPress }: { member: UserInfo; onPress: (member: UserInfo) => void }) => {
	const { colors } = useTheme();
	// The fallback to the username uses || so that an empty name is replaced as well as a missing
	// one.
	const { name, username = '' } = member;
	return (
		<UserItem
			name={name || username}
			username={username}
			onPress={() => onPress(member)}
			style={{ backgroundColor: colors.surfaceRoom }}
			testID={`room-members-view-item-${username}`}
		/>
	);
});
Member.displayName = 'Member';

/** The header's button that chooses between everybody and those who are online. */
function useStatusFilter(allUsers: boolean, choose: (allUsers: boolean) => void): void {
	// Depends on allUsers, so the header's button is renewed after each choice and the next sheet
	// marks the right option.
	const right = useCallback(() => {
		const option = (title: 'Online' | 'All', value: boolean) => ({
			title: i18n.t(title),
			// Passes the value that the option stands for: false for Online, true for All.
			// Choosing the current one again changes nothing.
			onPress: () => choose(value),
			// The radio is only a picture of the choice; the label below says it in words for a
			// screen reader.
			right: () => <Radio check={allUsers === value} />,
			accessibilityLabel: joinTexts('words', i18n.t(title), i18n.t(allUsers === value ? 'Selected' : 'Unselected')),
			testID: `room-members-view-toggle-status-${title.toLowerCase()}`
		});
		// Switches nothing by itself: it opens the sheet, and the option pressed there makes the
		// choice.
		const toggleStatus = () =>
			showActionSheetRef({
				name: i18n.t('Filter'),
				options: [option('Online', false), option('All', true)],
				enableContentPanningGesture: false
			});
		return (
			<HeaderButton.Container>
				<HeaderButton.Item
					iconName='filter'
					accessibilityLabel={i18n.t('Filter')}
					onPress={toggleStatus}
					testID='room-members-view-filter'
				/>
			</HeaderButton.Container>
		);
	}, [allUsers, choose]);
	useSheetHeader({ title: i18n.t('Members'), right, closes: false });
}

const styles = StyleSheet.create({
	nobody: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16, padding: 16 }
});
