import { Image, StyleSheet } from 'react-native';
import dark from '@/static/images/message_empty_black.png';
import light from '@/static/images/message_empty_light.png';
import { useTheme } from '@/theme/ThemeContext';

/** Stands behind a list that has no messages, and where no room is open. */
export function EmptyRoom() {
	const { theme } = useTheme();
	return (
		<Image
			source={theme === 'light' ? light : dark}
			style={styles.picture}
			resizeMode='cover'
			accessibilityIgnoresInvertColors
		/>
	);
}

const styles = StyleSheet.create({ picture: { position: 'absolute', width: '100%', height: '100%' } });
