/*
 * Draws the theme's picture over the whole area and lays either a spinner or a text on top of it.
 * Loading wins: a text given along with it stays hidden until loading ends.
 */
import { ActivityIndicator, Image, StyleSheet, Text, View } from 'react-native';
import black from '@/static/images/message_empty_black.png';
import dark from '@/static/images/message_empty_dark.png';
import light from '@/static/images/message_empty_light.png';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/**
 * The keys must match the theme names, because the current theme is used as the index.
 */
const pictures = { light, dark, black };

interface BackgroundContainerProps {
	/** Says why there is nothing to see. */
	text?: string;
	/** Something may still come. */
	loading?: boolean;
}

/** Fills a list's place while it is empty. */
export function BackgroundContainer({ text, loading = false }: BackgroundContainerProps) {
	const { theme, colors } = useTheme();
	// The double negation turns an empty text into false, as React Native can't take a bare string
	// inside a View.
	return (
		<View style={styles.container}>
			<Image source={pictures[theme]} resizeMode='stretch' style={styles.picture} accessibilityIgnoresInvertColors />
			{loading ? (
				<ActivityIndicator style={styles.content} color={colors.fontHint} />
			) : (
				!!text && <Text style={[styles.content, styles.text, { color: colors.fontHint }]}>{text}</Text>
			)}
		</View>
	);
}

const styles = StyleSheet.create({
	container: { flex: 1 },
	picture: { ...StyleSheet.absoluteFill, width: '100%', height: '100%' },
	content: { position: 'absolute', top: 60, start: 0, end: 0, paddingHorizontal: 24 },
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16 }
});
