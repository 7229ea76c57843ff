import { useLayoutEffect, useState } from 'react';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import type { Attachment } from '@/database/models/values';
import { shownFileName } from '@/helpers/fileNames';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { isImageBase64 } from '@/lib/text';
import { saveMedia } from '@/services/media/saveMedia';
import { useSetting } from '@/store/useSetting';
import { useTheme } from '@/theme/ThemeContext';

/** The file's name, a way out, and a button that saves the file where the workspace allows it. Tells whether it saves. */
export function useAttachmentHeader(attachment: Attachment): boolean {
	const navigation = useAppNavigation();
	const { colors } = useTheme();
	const [isSaving, setSaving] = useState(false);
	const canSave = (useSetting('Allow_Save_Media_to_Gallery') ?? true) && !isImageBase64(attachment.image_url);

	useLayoutEffect(() => {
		async function save(): Promise<void> {
			setSaving(true);
			await saveMedia(attachment);
			setSaving(false);
		}
		navigation.setOptions({
			// Browsers keep a screen's title in their history, where the names of people's files don't belong.
			title: '',
			headerTitle: getAttachmentTitle(attachment),
			headerLeft: () => <HeaderButton.CloseModal testID='close-attachment-view' color={colors.fontDefault} />,
			headerRight: canSave
				? () => (
						<HeaderButton.Download
							testID='save-image'
							accessibilityLabel={i18n.t('Save')}
							color={colors.fontDefault}
							onPress={save}
						/>
					)
				: undefined
		});
	}, [navigation, colors, attachment, canSave]);

	return isSaving;
}

export function getAttachmentTitle({ title, image_url, video_url, title_link }: Attachment): string {
	if (title) return shownFileName(title);
	// A picture that the message itself holds has no address, and so no name.
	if (isImageBase64(image_url)) return '';
	return (image_url || video_url || title_link)?.split('/').pop() ?? '';
}
