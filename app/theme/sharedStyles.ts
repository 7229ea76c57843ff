import { StyleSheet, type TextStyle } from 'react-native';
import { type FontFile, faceOf } from '@/platform/fonts';
import { readingSide } from '@/platform/window/readingSide';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import { TEXT_FAMILY } from './fonts';
import { MAX_SCREEN_CONTENT_WIDTH } from './sizes';

const text = (weight: FontFile['weight']): TextStyle => ({
	textAlign: readingSide,
	backgroundColor: 'transparent',
	...faceOf(TEXT_FAMILY, weight),
	fontVariant: ['tabular-nums'],
	includeFontPadding: false
});

/** Styles that many screens share. Colours are not among them: they come from the theme. */
const sharedStyles = StyleSheet.create({
	container: { flex: 1, flexDirection: 'column' },
	containerScrollView: { paddingTop: 12, paddingHorizontal: 16, paddingBottom: 24 },
	tabletScreenContent: { justifyContent: 'center', alignItems: 'center', width: MAX_SCREEN_CONTENT_WIDTH },
	modalFormSheet: { width: 540, height: 620, overflow: 'hidden', borderRadius: 10 },
	/** A presence dot over the corner of an avatar. */
	status: { position: 'absolute', bottom: -2, end: -2, borderRadius: 10 },
	textAlignCenter: { textAlign: 'center' },
	/** For a text of several lines beside something else: browsers make none narrower than its longest word by themselves. */
	textThatWraps: { flexShrink: 1, minWidth: 0 },
	/** For what shows otherwise that it has the focus. With a width alone browsers still draw their own ring. */
	withoutFocusRing: { outlineStyle: 'solid', outlineWidth: 0 },
	opacity5: { opacity: 0.5 },
	loginTitle: { fontSize: 20, lineHeight: 28, marginVertical: 15 },
	loginSubtitle: { fontSize: 16, lineHeight: 20, marginBottom: 15 },
	separator: { height: hairlineWidth },
	separatorTop: { borderTopWidth: hairlineWidth },
	separatorBottom: { borderBottomWidth: hairlineWidth },
	separatorVertical: { borderTopWidth: hairlineWidth, borderBottomWidth: hairlineWidth },
	separatorLeft: { borderStartWidth: hairlineWidth },
	textRegular: text('400'),
	textMedium: text('500'),
	textSemibold: text('600'),
	textBold: text('700'),
	inputLastChild: { marginBottom: 15 }
});

export default sharedStyles;
