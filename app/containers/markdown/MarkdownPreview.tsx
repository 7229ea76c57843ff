import { type StyleProp, Text, type TextStyle } from 'react-native';
import { inPieces } from '@/lib/text';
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

/** A message's text where there is no room for its marks. */
export function MarkdownPreview({ msg, numberOfLines = 1, style, testID }: MarkdownPreviewProps) {
	const { colors } = useTheme();
	const text = usePreviewFormatText(msg ?? '');
	if (!msg) return null;
	return (
		<Text
			accessibilityLabel={text}
			style={[styles.preview, { color: colors.fontDefault }, style]}
			numberOfLines={numberOfLines}
			testID={testID ?? `markdown-preview-${text}`}
		>
			{inPieces(text)}
		</Text>
	);
}
