/*
 * Draws the title and the search field of a new call. What is typed goes two ways: at once into
 * the store, from which the field reads it back, and after a pause into fetchOptions, which gets
 * the user's name and the SIP setting along with it.
 */
import { StyleSheet, Text, View } from 'react-native';
import { FormTextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import { useDebounce } from '@/lib/waits/debounce';
import { usePeerAutocompleteStore } from '@/services/calls/peerSearch';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** How long the user has to pause before the search begins, in milliseconds. */
const PAUSE = 500;

export function FilterHeader() {
	const { colors } = useTheme();
	const filter = usePeerAutocompleteStore(state => state.filter);
	const setFilter = usePeerAutocompleteStore(state => state.setFilter);
	const fetchOptions = usePeerAutocompleteStore(state => state.fetchOptions);
	const username = useAppSelector(state => getUserSelector(state).username);
	// Compared with true, so that a setting without a value counts as switched off.
	const sipEnabled = useSetting('VoIP_ZeziVaduzi_SIP_Integration_For_Internal_Calls') === true;
	const search = useDebounce((text: string) => void fetchOptions(text, { username, sipEnabled }), PAUSE);
	const change = (text: string) => {
		// The field shows the store's filter, so this can't wait for the pause or the typed
		// letters would lag. Typing 'a', 'al', 'alm' within 500 ms of each other sets the filter
		// three times but searches once, for 'alm'.
		setFilter(text);
		search(text);
	};
	return (
		<View style={styles.container}>
			<Text accessibilityRole='header' style={[styles.title, { color: colors.fontTitlesLabels }]}>
				{i18n.t('New_call')}
			</Text>
			<FormTextInput
				value={filter}
				onChangeText={change}
				iconRight='search'
				showErrorMessage={false}
				autoCapitalize='none'
				autoCorrect={false}
				accessibilityLabel={i18n.t('Enter_username_or_number')}
				containerStyle={styles.field}
				testID='new-media-call-search-input'
			/>
			<Text style={[styles.hint, { color: colors.fontSecondaryInfo }]}>{i18n.t('Enter_username_or_number')}</Text>
		</View>
	);
}

const styles = StyleSheet.create({
	container: { gap: 8 },
	title: { ...sharedStyles.textBold, fontSize: 20 },
	field: { marginBottom: 0 },
	hint: { ...sharedStyles.textRegular, fontSize: 14 }
});
