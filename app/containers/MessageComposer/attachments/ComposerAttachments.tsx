/*
 * Connects the composer's list of files with the row of previews. A press opens the sheet for that
 * file, and what is saved there goes back into the store, as does a removal; the row then follows
 * from the changed list. Files are told apart by their path throughout.
 */
import { StyleSheet } from 'react-native';
import { useActionSheet } from '@/containers/ActionSheet';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import { useMessageAction } from '../../room/messageActionStore';
import { useBegun, useComposerAttachments } from '../composerStore';
import { AttachmentActionSheet } from './AttachmentActionSheet';
import { Thumbs } from './Thumbs';

/** What goes with the next message, and not with one that is being edited meanwhile. */
export function ComposerAttachments() {
	const attachments = useComposerAttachments();
	const isEditing = useMessageAction()?.kind === 'edit';
	// Only the actions are taken from the store here; the list itself comes from the hook above,
	// which renders anew when it changes.
	const { updateAttachment, removeAttachment } = useBegun().getState().actions;
	const { showActionSheet } = useActionSheet();
	// The files stay in the store meanwhile and show again when the editing ends.
	if (isEditing) return null;

	// The sheet gets the attachment as it was when pressed, and its changes are matched to the
	// list by path.
	const edit = (attachment: ComposerAttachment) =>
		showActionSheet({
			name: i18n.t('Edit_attachment_options'),
			children: (
				<AttachmentActionSheet attachment={attachment} onSave={changes => updateAttachment(attachment.path, changes)} />
			),
			snaps: ['85%'],
			fullContainer: true
		});

	return (
		<Thumbs
			attachments={attachments}
			onPress={edit}
			onRemove={({ path }) => removeAttachment(path)}
			style={styles.strip}
			testID='message-composer-attachments'
			getAccessibilityLabel={({ filename, error }) => joinTexts('details', filename, error && i18n.t(error))}
			getAccessibilityHint={() => i18n.t('Edit_attachment_options')}
			getTestID={(_, index) => `message-composer-attachment-${index}`}
			getRemoveAccessibilityLabel={() => i18n.t('Remove_attachment')}
			getRemoveTestID={(_, index) => `message-composer-remove-attachment-${index}`}
		/>
	);
}

const styles = StyleSheet.create({ strip: { marginBottom: 4, backgroundColor: 'transparent' } });
