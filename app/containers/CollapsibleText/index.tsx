/*
 * Cuts a text to its first lines and adds a toggle that opens and closes it. A new text is first
 * laid out invisibly by MeasuredText, whose lines tell where to cut, and the next render shows the
 * result. The measurement is kept with the text it belongs to, so another text starts the process
 * anew.
 */
import { useState } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';
import { usePreviewFormatText } from '@/containers/markdown/previewText';
import i18n from '@/i18n';
import { MeasuredText } from '@/platform/elements/MeasuredText';
import { PressableText } from '@/platform/elements/PressableText';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface CollapsibleTextProps {
	msg?: string | null;
	style?: StyleProp<TextStyle>[];
	linesToTruncate?: number;
}

/** A text that shows only its first lines until the user wants all of it. */
export function CollapsibleText({ msg, style = [], linesToTruncate = 1 }: CollapsibleTextProps) {
	const { colors } = useTheme();
	const text = usePreviewFormatText(msg ?? '');
	// start is the part shown while collapsed, and is undefined when the text fits within the
	// limit.
	const [measured, setMeasured] = useState<{ text: string; start?: string }>();
	const [isCollapsed, setCollapsed] = useState(true);
	// Must come after the hooks, which have to run in the same order on every render.
	if (!msg) return null;

	const textStyle = [styles.text, { color: colors.fontDefault }, ...style];
	const toggleStyle = [styles.toggle, { color: colors.fontHint }];
	const showMore = i18n.t('Show_more');

	if (measured?.text !== text) {
		// Cuts off the toggle's length plus 4 for the dots and the space. With a toggle of 9
		// letters, 40 visible characters become 40 - 13 = 27, and 10 become an empty start.
		const measure = (lines: string[]) => {
			const shown = lines.slice(0, linesToTruncate).join('');
			// The dots and the toggle stand at the end of the last line.
			const start = lines.length > linesToTruncate ? shown.slice(0, -(showMore.length + 4)) : undefined;
			setMeasured({ text, start });
			// A text that comes after an opened one begins collapsed again.
			setCollapsed(true);
		};
		return (
			<MeasuredText lineCount={linesToTruncate} onLines={measure} style={[textStyle, styles.measured]}>
				{text}
			</MeasuredText>
		);
	}

	// A text whose first lines leave no room for the toggle is shown in full.
	const { start } = measured;
	// An undefined and an empty start both skip this branch.
	if (start && isCollapsed) {
		return (
			<Text style={textStyle} testID={`collapsible-text-truncated-${text}`}>
				{`${start}... `}
				<PressableText style={toggleStyle} accessibilityRole='button' onPress={() => setCollapsed(false)}>
					{showMore}
				</PressableText>
			</Text>
		);
	}
	// Reached by a short text and by an opened one; only the latter has a start and so gets the
	// toggle to close it.
	return (
		<Text style={textStyle} testID={`collapsible-text-${text}`}>
			{text}
			{!!start && (
				<PressableText
					style={toggleStyle}
					accessibilityRole='button'
					onPress={() => setCollapsed(true)}
					testID='collapsible-text-show-less'
				>
					{` ${i18n.t('Show_less')}`}
				</PressableText>
			)}
		</Text>
	);
}

/**
 * measured is added to the same text style, so the lines break as they will when shown, but it
 * takes up no height and can't be seen.
 */
const styles = StyleSheet.create({
	text: { ...sharedStyles.textRegular, fontSize: 16, textAlignVertical: 'center' },
	measured: { height: 0, opacity: 0 },
	toggle: { ...sharedStyles.textRegular, fontSize: 14 }
});
