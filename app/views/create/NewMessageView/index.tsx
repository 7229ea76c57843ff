/*
 * Shows the latest direct conversations, or the people found once a search has an answer, below
 * the entries for creating rooms. The text typed in the header goes to the people search, and its
 * result replaces the recent list. Choosing a row closes this screen and opens the conversation.
 */
import { Q } from '@nozbe/watermelondb';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useAnswer } from '@/lib/react/useAnswer';
import { useWorkspace } from '@/server/useWorkspace';
import { goRoom } from '@/services/rooms/goRoom';
import type { Found } from '@/services/rooms/search';
import { SubscriptionType } from '@/store/enums';
import { PeopleList } from '../PeopleList';
import { usePeopleSearch } from '../usePeopleSearch';
import { HeaderNewMessage } from './HeaderNewMessage';
import { Item } from './Item';

/** Where every new conversation begins: with somebody from the list, or with a form for more than that. */
export function NewMessageView() {
	const navigation = useAppNavigation();
	const recent = useRecentDirectMessages();
	// Only a missing result falls back to the recent list. A search that found nobody gives an
	// empty list, which is shown as such.
	const { search, isSearching, found } = usePeopleSearch();
	useSheetHeader({ title: i18n.t('Create_New'), closes: true, closeTestID: 'new-message-view-close' });

	function openConversation(item: Found): void {
		logEvent(events.NEW_MSG_CHAT_WITH_USER);
		// This screen is closed first, so going back from the conversation doesn't lead to it
		// again.
		navigation.pop();
		goRoom({ item }).catch(log);
	}

	return (
		<SafeAreaContainer testID='new-message-view'>
			<PeopleList
				people={found ?? recent}
				header={<HeaderNewMessage onChangeText={search} />}
				renderPerson={(person: Found) => <Item room={person} onPress={() => openConversation(person)} />}
				isSearching={isSearching}
				isResult={!!found}
			/>
		</SafeAreaContainer>
	);
}

/**
 * The sorting comes with the limit: it makes the 50 rows the most recently updated ones.
 */
const RECENT = [Q.where('t', SubscriptionType.DIRECT), Q.sortBy('room_updated_at', Q.desc), Q.take(50)];

function useRecentDirectMessages(): readonly Subscription[] {
	const { database } = useWorkspace();
	const find = () =>
		database
			.get(SUBSCRIPTIONS_TABLE)
			.query(...RECENT)
			.fetch();
	// The rows are fetched once for each database and not observed, so a conversation that changes
	// while the screen is open keeps its place.
	return useAnswer(find, [database]) ?? [];
}
