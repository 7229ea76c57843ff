import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { TextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import { fieldKeys } from '@/platform/input/suggestionList';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface SearchHeaderProps {
	onSearchChangeText: (text: string) => void;
	/** By the Escape key, of which nothing around the field hears, or the button before it. */
	onEscape: () => void;
	testID?: string;
	style?: StyleProp<ViewStyle>;
}

/** A screen's header while its user searches there. */
export const whileSearching = (props: SearchHeaderProps): NativeStackNavigationOptions => ({
	headerLeft: () => (
		<HeaderButton.Container left>
			<HeaderButton.Item iconName='close' accessibilityLabel={i18n.t('Close')} onPress={props.onEscape} />
		</HeaderButton.Container>
	),
	headerTitle: () => <SearchHeader {...props} />,
	headerRight: () => null
});

/** The search field that takes the place of a screen's title. */
export function SearchHeader({ onSearchChangeText, onEscape, testID, style }: SearchHeaderProps) {
	const { colors } = useTheme();
	return (
		<View style={[styles.container, style]}>
			<TextInput
				{...fieldKeys(key => {
					if (key === 'Escape') onEscape();
					return key === 'Escape';
				})}
				autoFocus
				style={[styles.input, { color: colors.fontTitlesLabels }]}
				placeholder={i18n.t('Search')}
				autoComplete='off'
				autoCorrect={false}
				autoCapitalize='none'
				onChangeText={onSearchChangeText}
				testID={testID}
			/>
		</View>
	);
}

const styles = StyleSheet.create({
	container: { flex: 1, justifyContent: 'center', marginStart: -5 },
	// It stands alone in the header, where its caret shows the focus well enough.
	input: { ...sharedStyles.textSemibold, fontSize: 16, paddingVertical: 6, ...sharedStyles.withoutFocusRing }
});
