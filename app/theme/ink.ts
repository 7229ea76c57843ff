import { StyleSheet, type TextStyle } from 'react-native';

const styles = new Map<string, TextStyle>();

/** A text's colour as a style. Long lists show a few colours many times, and a style that is known costs nothing. */
export function ink(color: string): TextStyle {
	const known = styles.get(color);
	if (known) return known;
	const { text } = StyleSheet.create({ text: { color } });
	styles.set(color, text);
	return text;
}
