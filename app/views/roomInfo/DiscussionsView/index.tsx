import { FlatList } from 'react-native';
import { BackgroundContainer } from '@/containers/BackgroundContainer';
import * as List from '@/containers/List';
import { endOfPages } from '@/containers/PageFooter';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useAppRoute } from '@/lib/navigation/navigationService';
import type { ListedMessage } from '@/services/messages/listedMessages';
import { goRoom } from '@/services/rooms/goRoom';
import { SubscriptionType } from '@/store/enums';
import { useTheme } from '@/theme/ThemeContext';
import { useSearchableHeader } from '../useSearchableHeader';
import { Item } from './Item';
import { useDiscussionList } from './useDiscussionList';

/** The discussions that were started in a room, each by the message that announces it. */
export function DiscussionsView() {
	const { rid, t } = useAppRoute<'DiscussionsView'>().params;
	const { colors } = useTheme();
	const { searchText } = useSearchableHeader({
		title: i18n.t('Discussions'),
		fieldTestID: 'discussion-messages-view-search-header'
	});
	const list = useDiscussionList(rid, searchText);
	const open = useOpenDiscussion(t);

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

/** The user may not belong to the discussion; it then opens as a room that can be joined. */
function useOpenDiscussion(t: string): (discussion: ListedMessage) => void {
	return ({ drid, rid: prid, msg, t: type }) => {
		if (!drid || !type) return;
		const item = { rid: drid, prid, name: msg ?? undefined, t: typeOfDiscussion(t) };
		goRoom({ item }).catch(log);
	};
}

/** It is a room like that in which it was begun, but a direct message can't be joined: what begins there is a private room. */
const typeOfDiscussion = (parent: string): string =>
	parent === SubscriptionType.DIRECT ? SubscriptionType.GROUP : parent;
