import { useCallback } from 'react';
import { FlatList } from 'react-native';
import { BackgroundContainer } from '@/containers/BackgroundContainer';
import * as List from '@/containers/List';
import { endOfPages } from '@/containers/PageFooter';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { useMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { usePages } from '@/lib/usePages';
import { getDiscussions } from '@/server/discussions';
import { useWorkspace } from '@/server/useWorkspace';
import { type ListedMessage, listMessages } from '@/services/messages/listedMessages';
import { goRoom } from '@/services/rooms/goRoom';
import { SubscriptionType } from '@/store/enums';
import { useTheme } from '@/theme/ThemeContext';
import { useSearchableHeader } from '../useSearchableHeader';
import { Item } from './Item';

const PAGE_SIZE = 50;

/** The discussions that were started in a room, each by the message that announces it. */
export function DiscussionsView() {
	const { rid, t } = useAppRoute<'DiscussionsView'>().params;
	const { colors } = useTheme();
	const { searchText } = useSearchableHeader({
		title: i18n.t('Discussions'),
		fieldTestID: 'discussion-messages-view-search-header'
	});
	const all = usePages(useLoad(rid), PAGE_SIZE);
	const found = usePages(useLoad(rid, searchText), PAGE_SIZE);
	const open = useOpenDiscussion(t);

	const list = searchText ? found : all;
	const { items, isComplete, hasFailed } = list;
	if (!items.length && !hasFailed) {
		return (
			<BackgroundContainer loading={!isComplete} text={i18n.t(searchText ? 'No_results_found' : 'No_discussions')} />
		);
	}
	return (
		<SafeAreaContainer testID='discussions-view'>
			<FlatList
				data={items}
				keyExtractor={({ _id }) => _id}
				renderItem={({ item }) => <Item item={item} onPress={open} />}
				style={{ backgroundColor: colors.surfaceRoom }}
				ItemSeparatorComponent={List.Separator}
				{...endOfPages(list)}
				keyboardShouldPersistTaps='always'
			/>
		</SafeAreaContainer>
	);
}

/** An empty text finds nothing, and the workspace isn't asked. */
function useLoad(roomId: string, text?: string) {
	const workspace = useWorkspace();
	return useCallback(
		async (offset: number) => {
			if (text === '') return [];
			const answer = await getDiscussions({ roomId, offset, count: PAGE_SIZE, text }, workspace);
			if (!answer.success) throw new Error('The discussions did not come');
			const items = await listMessages(answer.messages);
			return { items, total: answer.total ?? offset + items.length };
		},
		[workspace, roomId, text]
	);
}

/** The user may not belong to the discussion; it then opens as a room that can be joined. */
function useOpenDiscussion(t: string): (discussion: ListedMessage) => void {
	const isMasterDetail = useMasterDetail();
	return ({ drid, rid: prid, msg, t: type }) => {
		if (!drid || !type) return;
		const item = { rid: drid, prid, name: msg ?? undefined, t: typeOfDiscussion(t) };
		goRoom({ item, isMasterDetail }).catch(log);
	};
}

/** It is a room like that in which it was begun, but a direct message can't be joined: what begins there is a private room. */
const typeOfDiscussion = (parent: string): string =>
	parent === SubscriptionType.DIRECT ? SubscriptionType.GROUP : parent;
