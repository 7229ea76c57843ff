/*
 * Draws the two kinds of text an app can send, plain and with marks. In a line of remarks both are
 * shortened and shown as a `Remark`; elsewhere plain text is laid out in portions and marked text
 * goes to `Markdown`.
 */
import { StyleSheet, Text } from 'react-native';
import { Markdown, MarkdownPreview } from '@/containers/markdown';
import i18n from '@/i18n';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import { LongColumn } from '@/platform/lists/LongColumn';
import { ownSide } from '@/platform/window/readingSide';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { BlockContext, type PieceProps } from '@/ui-kit';
import type { TextObject } from '@/ui-kit/pieces';

/** A text without marks, as it stands. */
export function PlainText({ piece: { text }, context }: PieceProps<TextObject>) {
	const { colors } = useTheme();
	if (context === BlockContext.CONTEXT) return <Remark text={text} />;
	const portions = portionsOf(text).map((portion, index) => (
		// biome-ignore lint/suspicious/noArrayIndexKey: the order never changes.
		<Text key={index} style={[styles.text, { color: colors.fontDefault }]}>
			{portion}
		</Text>
	));
	return portions.length > 1 ? <LongColumn parts={portions} /> : portions;
}

export function MarkdownText({ piece: { text, i18n: translation }, context }: PieceProps<TextObject>) {
	if (context === BlockContext.CONTEXT) return <Remark text={text} />;
	// The app's own text is the default, shown when the translation key isn't known here.
	const msg = translation ? i18n.t(translation.key, { ...translation.args, defaultValue: text }) : text;
	return <Markdown msg={msg} />;
}

const Remark = ({ text }: { text: string }) => (
	<MarkdownPreview msg={beginningOf(text, LONGEST_TITLE)} numberOfLines={0} />
);

/** As much as is laid out in one go. */
const PORTION = 2000;

/** A long text in several pieces, each of whole lines where it has lines. */
function portionsOf(text: string): string[] {
	const portions: string[] = [];
	// `!at` lets an empty text through once, so there is at least one portion.
	for (let at = 0; at < text.length || !at; ) {
		const portion = text.slice(at, at + PORTION);
		// Only a portion with more text after it is cut at its last line break; the final one
		// stays whole.
		const line = at + PORTION < text.length ? portion.lastIndexOf('\n') : -1;
		portions.push(line > 0 ? portion.slice(0, line) : portion);
		// The break itself is skipped, since the next portion starts on a new line anyway. With
		// 4500 characters and one break at 1900, the portions are 1900, 2000 and 599 long.
		at += line > 0 ? line + 1 : PORTION;
	}
	return portions;
}

const styles = StyleSheet.create({
	text: { ...sharedStyles.textRegular, fontSize: 16, lineHeight: 22, textAlign: ownSide }
});
