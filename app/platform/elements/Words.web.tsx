import { cloneElement, type ReactElement } from 'react';
import { type AccessibilityProps, type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { unstable_createElement } from 'react-native-web';
import { isLayoutRTL } from '../window/layoutDirection';

interface WordsProps extends AccessibilityProps {
	children?: string | number;
	style?: StyleProp<TextStyle>;
	/** 0 shows them all. */
	numberOfLines?: number;
	selectable?: boolean;
	/** A browser has one text size for all. */
	allowFontScaling?: boolean;
	testID?: string;
}

/**
 * Shows a text as a whole, and nothing more. A text of the library is prepared to be measured, pressed and to hold others,
 * by ten hooks and three components around it.
 */
export function Words({
	style,
	numberOfLines,
	selectable = true,
	allowFontScaling: _,
	accessible: _accessible,
	...rest
}: WordsProps): ReactElement {
	const writingDirection = isLayoutRTL() ? 'rtl' : 'ltr';
	const words = unstable_createElement(
		'div',
		{
			...rest,
			style: [styles.words$raw, numberOfLines && clippedAfter(numberOfLines), style, !selectable && styles.still]
		},
		{ writingDirection }
	);
	// The library would hand a direction that it is told on to what lies inside.
	return cloneElement<{ dir?: string }>(words, { dir: 'auto' });
}

const clippedAfter = (lines: number): object | readonly object[] =>
	lines === 1 ? styles.line : [styles.lines, isLayoutRTL() && styles.hanging, { WebkitLineClamp: lines }];

/** What every text starts from. */
const start: object = {
	backgroundColor: 'transparent',
	border: '0 solid black',
	boxSizing: 'border-box',
	color: 'black',
	display: 'inline',
	font: '14px System',
	listStyle: 'none',
	margin: 0,
	padding: 0,
	position: 'relative',
	textAlign: 'start',
	textDecoration: 'none',
	whiteSpace: 'pre-wrap',
	wordWrap: 'break-word'
};

const line: object = {
	maxWidth: '100%',
	overflow: 'hidden',
	textOverflow: 'ellipsis',
	whiteSpace: 'nowrap',
	wordWrap: 'normal'
};

const lines: object = {
	display: '-webkit-box',
	maxWidth: '100%',
	overflow: 'clip',
	textOverflow: 'ellipsis',
	WebkitBoxOrient: 'vertical'
};

/** The dots stand behind the line, and in a mirrored layout a line in English reaches to the very edge. */
const hanging: object = { paddingRight: '1em', marginRight: '-1em' };

// The ending makes one class of it, which any other style outdoes.
const styles = StyleSheet.create({ words$raw: start, line, lines, hanging, still: { userSelect: 'none' } });
