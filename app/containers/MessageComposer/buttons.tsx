/*
 * Decides which button the composer shows at its end, and offers a way out of an edit. The choice
 * is made anew from the shared composer state, the room and the current message action, so nothing
 * is stored here. Both components call their hooks before any early return, which keeps the order
 * of hooks the same between renders.
 */
import { useContext } from 'react';
import { useSetting } from '@/store/useSetting';
import { useTheme } from '@/theme/ThemeContext';
import { useMessageAction } from '../room/messageActionStore';
import { useRoomContext } from '../room/RoomContext';
import { useCanUploadFile } from './attachments/useCanUploadFile';
import { BaseButton, Gap } from './BaseButton';
import { useComposerAttachments, useMicOrSend } from './composerStore';
import { MessageInnerContext } from './MessageInnerContext';
import { RecordButton } from './recording/RecordButton';

/**
 * Sends what there is to send. While there is nothing, it records a voice message where the workspace lets people, but not in
 * the middle of an edit.
 */
export function MicOrSendButton() {
	const { colors } = useTheme();
	const { sharing, rid } = useRoomContext();
	const isRecorderEnabled = useSetting('Message_AudioRecorderEnabled');
	const canUpload = useCanUploadFile(rid);
	const { sendMessage } = useContext(MessageInnerContext);
	const hasText = useMicOrSend() === 'send';
	const isEditing = useMessageAction()?.kind === 'edit';
	// Attachments don't count during an edit. With an emptied text and two files waiting, neither
	// button appears, unless the composer is sharing.
	const hasAttachments = useComposerAttachments().length > 0 && !isEditing;
	// While sharing, the send button stays even without text or files.
	if (!hasText && !hasAttachments && !sharing)
		return isRecorderEnabled && canUpload && !isEditing ? <RecordButton /> : null;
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
	// Any other action, such as a quote, leaves no button and no gap.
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
