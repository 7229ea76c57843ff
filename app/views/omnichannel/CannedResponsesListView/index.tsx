/*
 * Lists canned responses page by page, narrowed by the search text in the header and by one filter
 * picked in a sheet. Both go into useLoad, which makes the loader that usePages reads with. The
 * filters serve twice: as the rows of the sheet and as the source of the scope names on the cards.
 */
import { useCallback, useState } from 'react';
import { FlatList } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { hideActionSheetRef, showActionSheetRef } from '@/containers/ActionSheet';
import { BackgroundContainer } from '@/containers/BackgroundContainer';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import * as List from '@/containers/List';
import { endOfPages } from '@/containers/PageFooter';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { usePages } from '@/lib/react/usePages';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { getListCannedResponse } from '@/server/calls/livechat';
import { useWorkspace } from '@/server/useWorkspace';
import { SubscriptionType } from '@/store/enums';
import { useTheme } from '@/theme/ThemeContext';
import { useSearchableHeader } from '@/views/roomInfo/useSearchableHeader';
import { useStoredRoom } from '@/views/roomInfo/useStoredRoom';
import { useResponseInRoom } from '../useResponseInRoom';
import { CannedResponseItem } from './CannedResponseItem';
import { DepartmentFilter } from './DepartmentFilter';
import { ALL, scopeNameOf, useFilters } from './useFilters';

/**
 * Goes to the server as the count and to usePages as well, so that both agree on the size of a
 * page.
 */
const PAGE_SIZE = 25;

/** The answers that an agent has at hand for a customer. */
export function CannedResponsesListView() {
	const { rid } = useAppRoute<'CannedResponsesListView'>().params;
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const navigation = useAppNavigation();
	// A chat that has just been taken may not be stored yet.
	const room = useStoredRoom(rid) ?? (rid ? { rid, t: SubscriptionType.OMNICHANNEL } : undefined);
	const takeIntoRoom = useResponseInRoom(room);
	const filters = useFilters();
	const [filter, setFilter] = useState(ALL);

	const { showFilters } = useStableHandlers({
		showFilters() {
			const choose = (id: string) => {
				setFilter(id);
				hideActionSheetRef();
			};
			// The sheet's content is built once, on opening. That is enough for the check mark,
			// since a choice closes the sheet at once.
			showActionSheetRef({
				name: i18n.t('Filter'),
				children: <DepartmentFilter departments={filters} currentDepartment={filter} onDepartmentSelected={choose} />,
				enableContentPanningGesture: false
			});
		}
	});
	const buttons = useCallback(
		() => (
			<HeaderButton.Item
				iconName='filter'
				accessibilityLabel={i18n.t('Filter')}
				onPress={showFilters}
				testID='canned-responses-view-filter'
			/>
		),
		[showFilters]
	);
	const { searchText } = useSearchableHeader({
		title: i18n.t('Canned_Responses'),
		buttons,
		buttonTestID: 'canned-responses-view-search',
		fieldTestID: 'canned-responses-view-search-header'
	});
	const list = usePages(useLoad(searchText, filter), PAGE_SIZE);

	// An empty list may just be waiting for its first page, hence the test of isComplete. This
	// early return must stay below the hooks, which React needs in the same order on each render.
	if (list.isComplete && !list.items.length) return <BackgroundContainer text={i18n.t('No_canned_responses')} />;
	// The scope names depend on the filters, so these go in as extraData: the rows must be drawn
	// again when the departments arrive, though the items are the same.
	return (
		<SafeAreaContainer testID='canned-responses-view' style={{ backgroundColor: colors.surfaceRoom }}>
			<FlatList
				data={list.items}
				extraData={filters}
				keyExtractor={({ _id }) => _id}
				renderItem={({ item }) => {
					// Sent along to the detail screen too, which has no filters to look it up in.
					const scopeName = scopeNameOf(item, filters);
					return (
						<CannedResponseItem
							shortcut={item.shortcut}
							scope={scopeName}
							text={item.text}
							tags={item.tags ?? []}
							onPressDetail={() =>
								navigation.navigate('CannedResponseDetail', { cannedResponse: { ...item, scopeName }, room })
							}
							onPressUse={() => takeIntoRoom(item.text)}
						/>
					);
				}}
				ItemSeparatorComponent={List.Separator}
				contentContainerStyle={{ paddingBottom: bottom }}
				{...endOfPages(list)}
			/>
		</SafeAreaContainer>
	);
}

function useLoad(text: string, filter: string) {
	const workspace = useWorkspace();
	// A new text, filter or workspace makes a new function, and so a new list; the offset is
	// passed for each page instead.
	return useCallback(
		async (offset: number) => {
			const answer = await getListCannedResponse({ text, offset, count: PAGE_SIZE, ...scopeOf(filter) }, workspace);
			// A refusal is thrown so that it isn't taken for an empty page, which is what a
			// successful answer without responses becomes.
			if (!answer.success) throw new Error('The canned responses did not come');
			return answer.cannedResponses ?? [];
		},
		[workspace, text, filter]
	);
}

/**
 * One string stands for three kinds of filter. 'all' gives {}, 'user' gives { scope: 'user' }, and
 * any other id, such as 'd1', is taken for a department: { scope: 'department', departmentId: 'd1'
 * }.
 */
function scopeOf(filter: string): { scope?: string; departmentId?: string } {
	if (filter === ALL) return {};
	return filter === 'global' || filter === 'user' ? { scope: filter } : { scope: 'department', departmentId: filter };
}
