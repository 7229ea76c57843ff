import type { ReactNode, Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAfterPicture } from '@/platform/window/afterPicture';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import { useTheme } from '@/theme/ThemeContext';
import { MessageComposerProvider } from './composerStore';
import { MIN_HEIGHT } from './constants';
import { EmojiKeyboardProvider } from './EmojiKeyboard';
import { MessageComposer, type MessageComposerHandle } from './MessageComposer';

export type { MessageComposerHandle } from './MessageComposer';

interface MessageComposerContainerProps {
	ref?: Ref<MessageComposerHandle>;
	/** Stands below everything else in the composer. */
	children?: ReactNode;
}

/** Where messages are written. */
export function MessageComposerContainer({ ref, children }: MessageComposerContainerProps) {
	// People open a room to read. Its first picture has the messages, and an empty bar of the composer's height.
	if (!useAfterPicture()) return <EmptyBar />;
	return (
		<MessageComposerProvider>
			<EmojiKeyboardProvider>
				<MessageComposer ref={ref}>{children}</MessageComposer>
			</EmojiKeyboardProvider>
		</MessageComposerProvider>
	);
}

function EmptyBar() {
	const { colors } = useTheme();
	return <View style={[styles.bar, { backgroundColor: colors.surfaceLight, borderTopColor: colors.strokeLight }]} />;
}

const styles = StyleSheet.create({ bar: { height: MIN_HEIGHT + hairlineWidth, borderTopWidth: hairlineWidth } });
