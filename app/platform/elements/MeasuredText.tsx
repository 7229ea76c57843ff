import { Text, type TextProps } from 'react-native';

interface MeasuredTextProps extends Omit<TextProps, 'children' | 'onLayout' | 'onTextLayout'> {
	children: string;
	/** How many lines are of interest. */
	lineCount: number;
	/** Gets the text line by line as it is laid out: the first `lineCount` lines, and one more when there are more. */
	onLines: (lines: string[]) => void;
}

export function MeasuredText({ lineCount, onLines, ...rest }: MeasuredTextProps) {
	return (
		<Text
			{...rest}
			onTextLayout={({ nativeEvent }) => onLines(nativeEvent.lines.slice(0, lineCount + 1).map(({ text }) => text))}
		/>
	);
}
