import { useContext } from 'react';
import { useTheme } from '@/theme/ThemeContext';
import { useMessageAction } from '../room/messageActionStore';
import { useRoomContext } from '../room/RoomContext';
import { BaseButton, Gap } from './BaseButton';
import { useComposerAttachments, useMicOrSend } from './composerStore';
import { MessageInnerContext } from './MessageInnerContext';

/** Only there while there is something to send. */
export function MicOrSendButton() {
	const { colors } = useTheme();
	const { sharing } = useRoomContext();
	const { sendMessage } = useContext(MessageInnerContext);
	const hasText = useMicOrSend() === 'send';
	const hasAttachments = useComposerAttachments().length > 0;
	if (!hasText && !hasAttachments && !sharing) return null;
	return (
		<BaseButton
			onPress={sendMessage}
			icon='send-filled'
			isDirected
			color={colors.strokeHighlight}
			accessibilityLabel='Send_message'
			testID='message-composer-send'
		/>
	);
}

export function CancelEdit() {
	const { editCancel } = useRoomContext();
	if (useMessageAction()?.kind !== 'edit') return null;
	return (
		<>
			<BaseButton
				onPress={() => editCancel?.()}
				icon='close'
				accessibilityLabel='Cancel_editing'
				testID='message-composer-cancel-edit'
			/>
			<Gap />
		</>
	);
}
