import { showErrorAlert } from '@/helpers/alerts';
import i18n, { type MessageKey } from '@/i18n';
import log from '@/lib/log';
import { openCamera, openPicker, pickDocument } from '@/platform/files/pickers';
import { usePickingPlace } from './useLateFiles';
import { useSelectedAttachments } from './useSelectedAttachments';

/** The sources of what is attached to a message. A user who gives up has chosen nothing. */
export function useChooseMedia() {
	const handleSelectedAttachments = useSelectedAttachments();
	const place = usePickingPlace();

	async function takeWithCamera(mediaType: 'photo' | 'video', title: MessageKey): Promise<void> {
		const texts = {
			take: i18n.t(title),
			stop: i18n.t('Stop_recording'),
			switchCamera: i18n.t('Switch_camera'),
			crop: i18n.t('Crop_photo'),
			choose: i18n.t('Choose'),
			cancel: i18n.t('Cancel')
		};
		try {
			handleSelectedAttachments(await openCamera({ mediaType, cropping: true, texts, place }));
		} catch (error) {
			log(error);
			showErrorAlert(i18n.t('Camera_unavailable'), texts.take);
		}
	}

	return {
		takePhoto: () => takeWithCamera('photo', 'Take_a_photo'),
		takeVideo: () => takeWithCamera('video', 'Take_a_video'),
		chooseFromLibrary: () => openPicker(place).then(handleSelectedAttachments).catch(log),
		chooseFile: () => pickDocument().then(handleSelectedAttachments).catch(log)
	};
}
