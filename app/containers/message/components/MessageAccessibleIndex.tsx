import { View, type ViewProps } from 'react-native';
import { spokenIn } from '@/platform/rowAccessibility';
import { useInRowAll } from '../messageStore';
import { shownTextOf } from '../useMessageText';

/** A translated text is read out apart from its row, by a voice of its own language. */
export function MessageAccessibleIndex(props: ViewProps) {
	const { translation, language } = useInRowAll((item, room) => {
		const { messageText, isTranslated } = shownTextOf(item, room);
		return { translation: isTranslated ? messageText : null, language: room.autoTranslateLanguage };
	});
	const spoken = translation && { accessible: true, accessibilityLabel: translation, ...spokenIn(language) };
	return <View {...props} {...spoken} />;
}
