/*
 * Lists the people, channels or teams that match a search and opens the one that is tapped.
 * useDirectorySearch supplies the list, its type and the handlers for searching; describe turns
 * each entry into the props of a row. The header's filter button opens a sheet whose choices go
 * back into the same search, so the list and the sheet work on one shared state.
 */
import { useCallback } from 'react';
import { FlatList } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { showActionSheetRef } from '@/containers/ActionSheet';
import { DirectoryItem } from '@/containers/DirectoryItem';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import * as List from '@/containers/List';
import { NothingFound } from '@/containers/NothingFound';
import { endOfPages } from '@/containers/PageFooter';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SearchBox } from '@/containers/SearchBox';
import i18n from '@/i18n';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import type { DirectoryEntry } from '@/server/calls/rooms';
import { SubscriptionType } from '@/store/enums';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { DirectoryOptions } from './DirectoryOptions';
import { type DirectoryType, useDirectorySearch } from './useDirectorySearch';
import { useOpenResult } from './useOpenResult';

/** All people, channels and teams of the workspace. */
export function DirectoryView() {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const directory = useDirectorySearch(useSetting('Accounts_Directory_DefaultView'));
	// The rows depend on type as well as on items, which is why the list also gets it as
	// extraData.
	const { list, type } = directory;
	// Separators come only between rows, so the last one, at index items.length - 1, draws its own
	// bottom border.
	const { items } = list;
	const onPressItem = useOpenResult(type);
	useFilterButton(directory);

	return (
		<SafeAreaContainer testID='directory-view'>
			<SearchBox
				onChangeText={directory.onSearchChangeText}
				onSubmitEditing={directory.search}
				testID='directory-view-search'
			/>
			<List.Separator />
			<FlatList
				data={items}
				extraData={type}
				keyExtractor={({ _id }) => _id}
				renderItem={({ item, index }) => (
					<DirectoryItem
						{...describe(item, type)}
						title={item.name || item.username}
						rid={item._id}
						onPress={() => onPressItem(item)}
						style={index === items.length - 1 && [sharedStyles.separatorBottom, { borderColor: colors.strokeLight }]}
						testID={`directory-view-item-${item.name}`}
					/>
				)}
				ItemSeparatorComponent={List.Separator}
				ListEmptyComponent={list.isComplete ? NothingFound : null}
				{...endOfPages(list)}
				keyboardShouldPersistTaps='always'
				contentContainerStyle={{ paddingBottom: bottom }}
			/>
		</SafeAreaContainer>
	);
}

/**
 * The listed type decides which fields count, not the entry itself. The result is spread before
 * the row's other props, so those win if a name is ever used twice.
 */
function describe(entry: DirectoryEntry, type: DirectoryType) {
	const { name, username, t = '', topic, usersCount, roomsCount, teamMain, federation } = entry;
	if (type === 'users') {
		// A person has no room type of their own here, so the row is given the one for direct
		// conversations. The right label stays empty for people without a federation peer.
		return { avatar: username, description: username, rightLabel: federation?.peer, type: SubscriptionType.DIRECT };
	}
	if (type === 'teams') {
		// Only a count of exactly 1 takes the singular message. A missing count is shown as 0, so
		// null gives N_channels with n = 0, and 3 gives it with n = 3.
		const rightLabel = roomsCount === 1 ? i18n.t('1_channel') : i18n.t('N_channels', { n: roomsCount ?? 0 });
		return { avatar: name, description: name, rightLabel, type: t, teamMain: teamMain ?? undefined };
	}
	// Everything that is neither a person nor a team is shown as a channel, with its topic as the
	// description. A null topic becomes undefined, and the user count follows the same rule as
	// above.
	return {
		avatar: name,
		description: topic ?? undefined,
		rightLabel: usersCount === 1 ? i18n.t('1_user') : i18n.t('N_users', { n: usersCount ?? 0 }),
		type: t
	};
}

/** The header's button that chooses what is listed. */
function useFilterButton({ wanted, changeType, toggleWorkspace }: ReturnType<typeof useDirectorySearch>): void {
	const isFederationEnabled = !!useSetting('FEDERATION_Enabled');
	const { showFilters } = useStableHandlers({
		// The sheet keeps the props it was opened with, so the current choices are read from the
		// ref at the moment of the tap and not when the header was drawn.
		showFilters: () =>
			showActionSheetRef({
				name: i18n.t('Filter'),
				children: (
					<DirectoryOptions
						type={wanted.current.type}
						globalUsers={wanted.current.globalUsers}
						isFederationEnabled={isFederationEnabled}
						changeType={changeType}
						toggleWorkspace={toggleWorkspace}
					/>
				),
				enableContentPanningGesture: false
			})
	});
	// Depends on showFilters alone, so the header gets the same function as long as that handler
	// stays the same.
	const right = useCallback(
		() => (
			<HeaderButton.Container>
				<HeaderButton.Item
					iconName='filter'
					accessibilityLabel={i18n.t('Filter')}
					onPress={showFilters}
					testID='directory-view-filter'
				/>
			</HeaderButton.Container>
		),
		[showFilters]
	);
	useSheetHeader({ title: i18n.t('Directory'), right, closeTestID: 'directory-view-close' });
}
