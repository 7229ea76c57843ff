import { type ComponentRef, useRef } from 'react';
import { Text, type TextProps } from 'react-native';

interface MeasuredTextProps extends Omit<TextProps, 'children' | 'onLayout' | 'onTextLayout'> {
	children: string;
	/** How many lines are of interest. */
	lineCount: number;
	/** Gets the text line by line as it is laid out: the first `lineCount` lines, and one more when there are more. */
	onLines: (lines: string[]) => void;
}

/** Browsers don't tell where they break a text, only where each character stands. */
export function MeasuredText({ lineCount, onLines, ...rest }: MeasuredTextProps) {
	const text = useRef<ComponentRef<typeof Text>>(null);
	return (
		<Text
			{...rest}
			ref={text}
			onLayout={() => {
				const content: unknown = (text.current as unknown as HTMLElement | null)?.firstChild;
				if (content instanceof globalThis.Text) onLines(firstLines(content, lineCount + 1));
			}}
		/>
	);
}

function firstLines(content: globalThis.Text, count: number): string[] {
	const lines: string[] = [];
	const character = document.createRange();
	let start = 0;
	let bottom = Number.NEGATIVE_INFINITY;
	for (let index = 0; index < content.length; index += 1) {
		character.setStart(content, index);
		character.setEnd(content, index + 1);
		const { top, height } = character.getBoundingClientRect();
		if (!height || top < bottom) continue;
		// The middle of a line: taller characters reach into the line above.
		bottom = top + height / 2;
		if (index > start) {
			lines.push(content.data.slice(start, index));
			if (lines.length === count) return lines;
		}
		start = index;
	}
	return [...lines, content.data.slice(start)];
}
