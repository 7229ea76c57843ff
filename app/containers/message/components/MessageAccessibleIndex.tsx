/*
 * Wraps the content of a row. When a translation is shown, the wrapper becomes an accessible
 * element labelled with it and marked with its language; otherwise it is a plain Box with the same
 * props.
 */
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Box } from '@/platform/elements/Box';
import { spokenIn } from '@/platform/rowAccessibility';
import { useInRow } from '../messageStore';
import { shownTextOf } from '../useMessageText';

interface MessageAccessibleIndexProps {
	children: ReactNode;
	style: StyleProp<ViewStyle>;
	testID?: string;
}

/** A translated text is read out apart from its row, by a voice of its own language. */
export function MessageAccessibleIndex(props: MessageAccessibleIndexProps) {
	// Null stands for "not translated". An empty translation is falsy too, so no element without
	// words is announced.
	const { translation, language } = useInRow((item, room) => {
		const { messageText, isTranslated } = shownTextOf(item, room);
		return { translation: isTranslated ? messageText : null, language: room.autoTranslateLanguage };
	});
	if (!translation) return <Box {...props} />;
	return <View {...props} accessible accessibilityLabel={translation} {...spokenIn(language)} />;
}
