import { useRoute } from '@react-navigation/native';
import { Image, StyleSheet, Text, View } from 'react-native';
import logo from '@/static/images/splash_logo.png';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Stands where a screen isn't part of this version: the product's logo and the name of the screen. */
export function EmptyScreen() {
	const { colors } = useTheme();
	const { name } = useRoute();
	return (
		<View style={[styles.container, { backgroundColor: colors.surfaceRoom }]}>
			<Image source={logo} style={styles.logo} accessibilityIgnoresInvertColors />
			<Text style={[styles.name, { color: colors.fontSecondaryInfo }]}>{name}</Text>
		</View>
	);
}

const styles = StyleSheet.create({
	container: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 24 },
	logo: { width: 96, height: 96, borderRadius: 20 },
	name: { ...sharedStyles.textRegular, fontSize: 16 }
});
