/*
 * Fills the screen with the room background and, when the app state holds a text, centres a
 * spinner and that text on it.
 */
import { memo } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import i18n from '@/i18n';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Shown between two trees. It says what the app is doing, or nothing when that takes only a moment. */
export const AuthLoading = memo(function AuthLoading() {
	// Set by whoever starts a root. With "Logging out" the screen shows that, a line break and the
	// translated request to wait; an empty or absent text leaves the bare background.
	const text = useAppSelector(state => state.app.text);
	const { colors } = useTheme();
	return (
		<View style={[styles.container, { backgroundColor: colors.surfaceRoom }]}>
			{text ? (
				<>
					<ActivityIndicator size='large' color={colors.fontSecondaryInfo} />
					<Text style={[styles.text, { color: colors.fontDefault }]}>{`${text}\n${i18n.t('Please_wait')}`}</Text>
				</>
			) : null}
		</View>
	);
});

const styles = StyleSheet.create({
	container: { flex: 1, alignItems: 'center', justifyContent: 'center' },
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16, paddingTop: 10 }
});
