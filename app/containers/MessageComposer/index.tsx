import type { ReactNode, Ref } from 'react';
import { MessageComposerProvider } from './composerStore';
import { EmojiKeyboardProvider } from './EmojiKeyboard';
import { MessageComposer, type MessageComposerHandle } from './MessageComposer';

export type { MessageComposerHandle } from './MessageComposer';

interface MessageComposerContainerProps {
	ref?: Ref<MessageComposerHandle>;
	/** Stands below everything else in the composer. */
	children?: ReactNode;
}

/** Where messages are written. Each composer has a state of its own, which goes with it. */
export function MessageComposerContainer({ ref, children }: MessageComposerContainerProps) {
	return (
		<MessageComposerProvider>
			<EmojiKeyboardProvider>
				<MessageComposer ref={ref}>{children}</MessageComposer>
			</EmojiKeyboardProvider>
		</MessageComposerProvider>
	);
}
