import type { StyleProp, TextStyle } from 'react-native';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { Words } from '@/platform/elements/Words';
import { ink } from '@/theme/ink';
import { useTheme } from '@/theme/ThemeContext';
import { usePreviewFormatText } from './previewText';
import styles from './styles';

export interface MarkdownPreviewProps {
	msg?: string | null;
	/** 0 shows them all. */
	numberOfLines?: number;
	style?: StyleProp<TextStyle>;
	testID?: string;
}

/** Little of a text may remain without its marks and addresses. */
const LONGEST_SOURCE = 5000;

/** A message's text where there is no room for its marks. */
export function MarkdownPreview({ msg, numberOfLines = 1, style, testID }: MarkdownPreviewProps) {
	const { colors } = useTheme();
	const longest = numberOfLines ? LONGEST_LINE * numberOfLines : Number.POSITIVE_INFINITY;
	const text = beginningOf(usePreviewFormatText(beginningOf(msg ?? '', Math.max(longest, LONGEST_SOURCE))), longest);
	if (!msg) return null;
	return (
		<Words
			accessibilityLabel={text}
			style={[styles.preview, ink(colors.fontDefault), style]}
			numberOfLines={numberOfLines}
			testID={testID ?? `markdown-preview-${text}`}
		>
			{text}
		</Words>
	);
}
