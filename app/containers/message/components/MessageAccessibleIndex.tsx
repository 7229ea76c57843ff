import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useAutoTranslate } from '@/containers/room/roomStore';
import { spokenIn } from '@/platform/rowAccessibility';
import { useMessageText } from '../useMessageText';

interface MessageAccessibleIndexProps {
	style?: StyleProp<ViewStyle>;
	children?: ReactNode;
}

/** A translated text is read out apart from its row, by a voice of its own language. */
export function MessageAccessibleIndex({ style, children }: MessageAccessibleIndexProps) {
	const { messageText, isTranslated } = useMessageText();
	const { autoTranslateLanguage } = useAutoTranslate();
	const spoken = isTranslated && {
		accessible: true,
		accessibilityLabel: messageText ?? '',
		...spokenIn(autoTranslateLanguage)
	};
	return (
		<View style={style} {...spoken}>
			{children}
		</View>
	);
}
