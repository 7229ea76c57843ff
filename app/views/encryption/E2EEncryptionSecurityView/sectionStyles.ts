/*
 * A title and body text style, with sizes set after the shared spread so they win.
 */
import { StyleSheet } from 'react-native';
import sharedStyles from '@/theme/sharedStyles';

export const sectionStyles = StyleSheet.create({
	title: { ...sharedStyles.textSemibold, fontSize: 16, lineHeight: 24, marginBottom: 8 },
	text: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20, marginBottom: 16 }
});
