/*
 * Draws a scrolling list of people for a caller that supplies the data, the header and the way a
 * row looks. It holds no state of its own: the two flags and the number of people decide whether a
 * spinner, a closing separator or a notice that nothing was found goes with the rows.
 */
import type { ReactElement } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import * as List from '@/containers/List';
import { NothingFound } from '@/containers/NothingFound';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import type { Found } from '@/services/rooms/search';
import { useTheme } from '@/theme/ThemeContext';

interface PeopleListProps<Person> {
	people: readonly Person[];
	/** What stands above, such as the search field; it scrolls with the rows. */
	header: ReactElement;
	renderPerson: (person: Person) => ReactElement;
	isSearching: boolean;
	/** The list is what a search has found. */
	isResult: boolean;
}

/** The people from whom the user chooses. */
export function PeopleList<Person extends Pick<Found, '_id' | 'rid'>>({
	people,
	header,
	renderPerson,
	isSearching,
	isResult
}: PeopleListProps<Person>) {
	const { colors } = useTheme();
	// Goes into the padding of the content, not of the list, so that rows pass under the bottom
	// inset but the last one can be scrolled clear of it.
	const { bottom } = useSafeAreaInsets();
	// Only a finished search may say that nobody was found. No people while `isSearching` is true
	// gives just the spinner, and an empty list of proposals (`isResult` false) gives neither.
	const isInVain = isResult && !isSearching && people.length === 0;
	return (
		<FlatList
			data={people}
			keyExtractor={({ _id, rid }) => _id || rid || ''}
			renderItem={({ item }) => renderPerson(item)}
			ItemSeparatorComponent={List.Separator}
			ListHeaderComponent={header}
			ListFooterComponent={
				isSearching ? <VQActivityIndicator style={styles.footer} /> : people.length > 0 ? <List.Separator /> : null
			}
			ListEmptyComponent={isInVain ? <NothingFound isAsked /> : null}
			contentContainerStyle={{ paddingBottom: bottom, backgroundColor: colors.surfaceRoom }}
			style={{ backgroundColor: colors.surfaceRoom }}
			{...scrollViewKeyboardProps}
		/>
	);
}

const styles = StyleSheet.create({ footer: { paddingVertical: 16 } });
