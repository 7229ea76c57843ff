/*
 * Shows one attachment in a sheet, with its name, any error, a large preview and, for pictures on
 * workspaces that support it, a field for the alt text. The text is a draft inside the sheet: the
 * attachment itself isn't changed here, and the caller hears of the text only when the user saves.
 * Closing the sheet in another way drops the draft.
 */
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useActionSheet } from '@/containers/ActionSheet';
import { Button } from '@/containers/Button';
import { useAltTextSupported } from '@/containers/room/useAltTextSupported';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { FormTextInput } from '@/containers/TextInput/FormTextInput';
import i18n from '@/i18n';
import { KeyboardAwareScrollView } from '@/platform/input/KeyboardAwareScrollView';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { FilePreview } from './FilePreview';

interface AttachmentActionSheetProps {
	attachment: ComposerAttachment;
	/**
	 * Called once per press on Save, also for files that have no text field; these hand back the
	 * text they came with, or an empty one.
	 */
	onSave(changes: { altText: string }): void;
}

/** A closer look at a file before it is sent. Of a picture, the user can say what it shows. */
export function AttachmentActionSheet({ attachment, onSave }: AttachmentActionSheetProps) {
	const { colors } = useTheme();
	const { hideActionSheet } = useActionSheet();
	const isAltTextSupported = useAltTextSupported();
	// Read only when the sheet mounts, so a later change of the attachment doesn't overwrite what
	// the user is typing.
	const [altText, setAltText] = useState(attachment.altText ?? '');
	const { filename, error, mime } = attachment;

	// An emptied field is saved as '' and not as `undefined`, which lets the user take back an
	// earlier text.
	function save(): void {
		onSave({ altText });
		hideActionSheet();
	}

	// The field needs both a workspace that supports alt texts and an image type. A file without a
	// type gets the preview and the button only.
	return (
		<KeyboardAwareScrollView {...scrollViewKeyboardProps} contentContainerStyle={styles.content}>
			<Text numberOfLines={1} style={[styles.name, { color: colors.fontDefault }]}>
				{filename}
			</Text>
			{error && <Text style={[styles.text, { color: colors.fontDanger }]}>{i18n.t(error)}</Text>}
			{/* Whoever says what a picture shows has to see all of it. */}
			<FilePreview attachment={attachment} fit='contain' style={styles.preview} iconSize={40} />
			{isAltTextSupported && mime?.startsWith('image/') && (
				<>
					<Text style={[styles.name, { color: colors.fontTitlesLabels }]}>{i18n.t('Alt_text')}</Text>
					<Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>{i18n.t('Alt_text_description')}</Text>
					<FormTextInput
						accessibilityLabel={i18n.t('Alt_text')}
						placeholder={i18n.t('Alt_text_placeholder')}
						value={altText}
						onChangeText={setAltText}
						multiline
						inputStyle={styles.input}
					/>
				</>
			)}
			<Button title={i18n.t('Save')} onPress={save} />
		</KeyboardAwareScrollView>
	);
}

/**
 * The preview needs a height of its own, since the picture in it fills 100% of its box and would
 * give it none.
 */
const styles = StyleSheet.create({
	content: { gap: 12, paddingHorizontal: 16, paddingBottom: 24 },
	name: { ...sharedStyles.textSemibold, fontSize: 16, lineHeight: 22 },
	text: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20 },
	preview: { height: 240, borderRadius: 4 },
	input: { height: 160, paddingTop: 12, textAlignVertical: 'top' }
});
