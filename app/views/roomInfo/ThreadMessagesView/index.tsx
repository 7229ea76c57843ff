/*
 * Shows a room's threads, with a search field and a filter in the header. The typed text and the
 * chosen filter go into useThreadList, which gives back the rows, the stored room and the state of
 * loading; presses on a row go to useThreadActions. The filter is a stored preference, so a choice
 * made in the sheet comes back through useFilter and changes the rows, the header's badge and the
 * text for an empty list.
 */
import { useCallback } from 'react';
import { FlatList } from 'react-native';
import { showActionSheetRef } from '@/containers/ActionSheet';
import { BackgroundContainer } from '@/containers/BackgroundContainer';
import { CustomIcon } from '@/containers/CustomIcon';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import * as List from '@/containers/List';
import { endOfPages } from '@/containers/PageFooter';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { useUserPreferences } from '@/database/useUserPreferences';
import { getBadgeColor } from '@/helpers/rooms';
import i18n, { type MessageKey } from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { THREADS_FILTER_KEY } from '@/lib/storageKeys';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { useTheme } from '@/theme/ThemeContext';
import { useSearchableHeader } from '../useSearchableHeader';
import { Item } from './Item';
import { useThreadActions } from './useThreadActions';
import { Filter, useThreadList } from './useThreadList';

/**
 * All has no entry and falls back to "No_threads", as would a remembered value that is none of the
 * filters. A search overrides these texts: with words typed, an empty list says "No_results_found"
 * under any filter.
 */
const EMPTY_TEXTS: Readonly<Record<string, MessageKey | undefined>> = {
	[Filter.Following]: 'No_threads_following',
	[Filter.Unread]: 'No_threads_unread'
};

/** What is talked about in the room's threads. */
export function ThreadMessagesView() {
	const { rid, t } = useAppRoute<'ThreadMessagesView'>().params;
	const { colors, theme } = useTheme();
	const [filter, filterButton] = useFilter();
	const { searchText } = useSearchableHeader({
		title: i18n.t('Threads'),
		buttons: filterButton,
		buttonTestID: 'thread-messages-view-search-icon',
		fieldTestID: 'thread-messages-view-search-header'
	});
	// The text narrows what is read and loaded, while the filter only sifts the outcome. The whole
	// list object is kept because endOfPages needs its paging state too.
	const list = useThreadList(rid, searchText, filter);
	const { shown, room, isLoading, hasFailed } = list;
	// Without a stored room, the route's rid and t are enough to open a thread. The badges have no
	// such stand-by and are left out until the room is there.
	const { openThread, toggleFollowThread } = useThreadActions(room ?? { rid, t });
	const userId = useAppSelector(state => getUserSelector(state).id) ?? '';
	const useRealName = useSetting('UI_Use_Real_Name');

	// After a failure the list is drawn even without rows, since the background would say that
	// there are no threads though that isn't known. While nothing has failed, an empty list gives
	// way to the background, which also shows the loading.
	return (
		<SafeAreaContainer testID='thread-messages-view'>
			{shown.length || hasFailed ? (
				<FlatList
					data={shown}
					keyExtractor={({ id }) => id}
					renderItem={({ item }) => (
						<Item
							item={item}
							user={{ id: userId }}
							useRealName={useRealName}
							badgeColor={room ? getBadgeColor({ subscription: room, theme, messageId: item.id }) : undefined}
							onPress={openThread}
							toggleFollowThread={toggleFollowThread}
						/>
					)}
					style={{ backgroundColor: colors.surfaceRoom }}
					ItemSeparatorComponent={List.Separator}
					{...endOfPages(list)}
					initialNumToRender={7}
					maxToRenderPerBatch={5}
					windowSize={10}
					keyboardShouldPersistTaps='always'
				/>
			) : (
				<BackgroundContainer
					loading={isLoading}
					text={i18n.t(searchText ? 'No_results_found' : (EMPTY_TEXTS[filter] ?? 'No_threads'))}
				/>
			)}
		</SafeAreaContainer>
	);
}

/** Which threads show, in this room as in all others, and the button to choose it. */
function useFilter() {
	const { colors } = useTheme();
	// Typed as a string and not as Filter, because the value comes from storage.
	const [filter, setFilter] = useUserPreferences<string>(THREADS_FILTER_KEY, Filter.All);

	// The header sets its options again whenever this function changes. Keeping it the same
	// between renders avoids needless updates, and listing the filter among its dependencies makes
	// the check mark and the badge follow a new choice.
	const button = useCallback(() => {
		const showFilters = () =>
			showActionSheetRef({
				name: i18n.t('Filter'),
				options: Object.values(Filter).map(one => ({
					title: i18n.t(one),
					right: one === filter ? () => <CustomIcon name='check' size={24} /> : undefined,
					accessibilityLabel: one === filter ? joinTexts('details', i18n.t(one), i18n.t('Selected')) : undefined,
					// Storing the choice is all that is needed: the new value renders the screen
					// again with other rows.
					onPress: () => setFilter(one)
				}))
			});
		// The badge warns that some threads may be hidden, so it is absent under All.
		return (
			<HeaderButton.Item
				iconName='filter'
				accessibilityLabel={i18n.t('Filter')}
				onPress={showFilters}
				badge={() => filter !== Filter.All && <HeaderButton.BadgeWarn color={colors.buttonBackgroundDangerDefault} />}
			/>
		);
	}, [filter, setFilter, colors]);

	return [filter, button] as const;
}
