/*
 * Shows a text field and, below it, the messages of a room that match. `useMessageSearch` holds
 * both the text and the results: while the results lag behind the text a spinner stands in their
 * place, and under an empty field there is nothing. Pressing a result jumps to that message.
 */
import { StyleSheet, View } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import * as List from '@/containers/List';
import { Markdown } from '@/containers/markdown';
import { NothingFound } from '@/containers/NothingFound';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { FormTextInput } from '@/containers/TextInput/FormTextInput';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { useTheme } from '@/theme/ThemeContext';
import { MessageRows } from '../messageRows';
import { useJumpFromList } from '../messageRows/useJumpFromList';
import { useMessageSearch } from './useMessageSearch';

/** Finds what was said in a room. */
export function SearchMessagesView() {
	const { rid, showCloseModal = false } = useAppRoute<'SearchMessagesView'>().params;
	const { colors } = useTheme();
	const { typed, search, isWaiting, list } = useMessageSearch(rid);
	useSheetHeader({ title: i18n.t('Search'), closes: showCloseModal });
	return (
		<SafeAreaContainer testID='search-messages-view' style={{ backgroundColor: colors.surfaceRoom }}>
			<View style={styles.search}>
				<FormTextInput
					autoFocus
					label={i18n.t('Search')}
					placeholder={i18n.t('Search_Messages')}
					value={typed}
					onChangeText={search}
					onClearInput={() => search('')}
					containerStyle={styles.field}
					testID='search-message-view-input'
				/>
				<Markdown msg={i18n.t('You_can_search_using_RegExp_eg')} />
			</View>
			<List.Separator />
			{isWaiting ? <VQActivityIndicator /> : typed !== '' && <Results rid={rid} list={list} />}
		</SafeAreaContainer>
	);
}

/**
 * Mounted only when the text has settled and isn't empty, so an empty list can't mean that no
 * search was asked for.
 */
function Results({ rid, list }: { rid: string; list: ReturnType<typeof useMessageSearch>['list'] }) {
	const jumpToMessage = useJumpFromList();
	// An empty list may also be one that is still loading. Without `isComplete` the notice would
	// show before the first page has come.
	if (!list.items.length && list.isComplete) return <NothingFound />;
	return <MessageRows rid={rid} list={list} onPress={({ id }) => jumpToMessage(id)} ignoresOwnName />;
}

const styles = StyleSheet.create({
	search: { padding: 16, paddingBottom: 12 },
	field: { marginBottom: 12 }
});
