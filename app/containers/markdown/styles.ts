/*
 * Keeps the styles that the markdown views share, in one sheet. The entries are put together from
 * a few fragments: the theme's faces, the usual size, a monospace face and the alignment to the
 * reader's side. In a spread the later property wins, so the order within an entry matters.
 */
import { StyleSheet } from 'react-native';
import { ownSide } from '@/platform/window/readingSide';
import sharedStyles from '@/theme/sharedStyles';

/** Messages come in any language. */
const ownLanguage = { textAlign: ownSide } as const;

const { textRegular, textMedium, textSemibold, textBold, textThatWraps } = sharedStyles;
const usualSize = { fontSize: 16, lineHeight: 22 };
/**
 * The family has to come after the spread, or one set by textRegular would replace it.
 */
const monospace = { ...textRegular, fontFamily: 'monospace' };

/**
 * The headings go down from 24 to 14 in steps of two, each with a line height six above its size,
 * so heading5 has the size of usual text, 16 on 22. Code blocks stay left to right, whatever the
 * language around them.
 */
const styles = StyleSheet.create({
	blocks: { gap: 2 },
	container: { flexDirection: 'row', alignItems: 'flex-start', gap: 5 },
	childContainer: { flex: 1 },
	row: { flexDirection: 'row' },
	bigEmoji: { flexDirection: 'row', alignItems: 'center' },
	prefix: { flexShrink: 0 },
	text: { ...textRegular, ...usualSize, ...ownLanguage },
	ltr: { writingDirection: 'ltr' },
	rtl: { writingDirection: 'rtl' },
	/** As high as its letters are, whatever size the caller gives them. */
	preview: { ...textRegular, fontSize: 16 },
	plainText: { ...usualSize, flexShrink: 1 },
	inline: { ...textRegular, ...textThatWraps },
	listPrefix: { fontVariant: ['tabular-nums'] },
	mention: { ...textSemibold, fontSize: 16 },
	link: { ...textRegular, fontSize: 16 },
	codeInline: { ...monospace, ...usualSize, borderWidth: 1, borderRadius: 4 },
	codeBlock: { borderWidth: 1, borderRadius: 4 },
	codeBlockText: { ...monospace, ...usualSize, textAlign: 'left', writingDirection: 'ltr' },
	inlineImage: { width: 300, maxWidth: '100%', height: 300 },
	textBig: { ...textRegular, fontSize: 30, lineHeight: 43 },
	quote: { height: '100%', width: 2 },
	heading1: { ...textBold, ...ownLanguage, fontSize: 24, lineHeight: 30 },
	heading2: { ...textBold, ...ownLanguage, fontSize: 22, lineHeight: 28 },
	heading3: { ...textSemibold, ...ownLanguage, fontSize: 20, lineHeight: 26 },
	heading4: { ...textSemibold, ...ownLanguage, fontSize: 18, lineHeight: 24 },
	heading5: { ...textMedium, ...ownLanguage, fontSize: 16, lineHeight: 22 },
	heading6: { ...textMedium, ...ownLanguage, fontSize: 14, lineHeight: 20 }
});

export default styles;
