/*
 * Draws the logo and one translated sentence, centred on the themed room surface, for whichever
 * route it is mounted on.
 */
import { useRoute } from '@react-navigation/native';
import { Image, StyleSheet, Text, View } from 'react-native';
import i18n from '@/i18n';
import logo from '@/static/images/splash_logo.png';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Stands where a screen isn't part of this version, and says so. */
export function EmptyScreen() {
	const { colors } = useTheme();
	// The route's name becomes the test ID, so one component registered under several names can
	// still be told apart. useRoute throws outside a navigator's screen, so this can't be rendered
	// on its own.
	const { name } = useRoute();
	return (
		<View testID={name} style={[styles.container, { backgroundColor: colors.surfaceRoom }]}>
			<Image source={logo} style={styles.logo} accessibilityIgnoresInvertColors />
			<Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>{i18n.t('Not_in_app_yet')}</Text>
		</View>
	);
}

const styles = StyleSheet.create({
	container: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 24, padding: 24 },
	logo: { width: 96, height: 96, borderRadius: 20 },
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16 }
});
