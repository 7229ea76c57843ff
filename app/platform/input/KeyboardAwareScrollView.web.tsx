import type { Ref } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

interface KeyboardAwareScrollViewProps extends ScrollViewProps {
	/** How far above the keyboard the focused field stays; the browser keeps its own distance. */
	bottomOffset?: number;
	ref?: Ref<ScrollView>;
}

/** Browsers scroll the focused field into view by themselves when the keyboard opens. */
export function KeyboardAwareScrollView({ bottomOffset: _, ...rest }: KeyboardAwareScrollViewProps) {
	return <ScrollView {...rest} />;
}
