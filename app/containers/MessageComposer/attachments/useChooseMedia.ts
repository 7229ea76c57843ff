/*
 * Fetches files from the camera, the library or the documents and hands them to the composer. Each
 * source goes through `choose`, which holds the layout while the user picks and gives the result
 * to `handleSelectedAttachments`. The place passed to the camera and the library is the same key
 * by which `useLateFiles` asks for files afterwards.
 */
import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import i18n, { type MessageKey } from '@/i18n';
import log from '@/lib/log';
import { keepLayout } from '@/lib/navigation/layouts';
import { coverWhenLate } from '@/lib/signals/loadingOverlay';
import { openCamera, openPicker, pickDocument } from '@/platform/files/pickers';
import type { PickedFile } from '@/platform/files/pickerTypes';
import { usePickingPlace } from './useLateFiles';
import { useSelectedAttachments } from './useSelectedAttachments';

/** The sources of what is attached to a message. A user who gives up has chosen nothing. */
export function useChooseMedia() {
	const handleSelectedAttachments = useSelectedAttachments();
	const place = usePickingPlace();

	/** A tablet may be turned to take a photo, which is meant for this composer. */
	async function choose(pick: () => Promise<readonly PickedFile[]>): Promise<void> {
		const releaseLayout = keepLayout();
		try {
			// An empty list opens no screen and adds nothing, so giving up needs no case of its
			// own.
			handleSelectedAttachments(await pick());
		} finally {
			releaseLayout();
		}
	}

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
			await choose(() => openCamera({ mediaType, cropping: true, texts, place }));
		} catch (error) {
			log(error);
			showErrorAlert(i18n.t('Camera_unavailable'), texts.take);
		}
	}

	return {
		takePhoto: () => takeWithCamera('photo', 'Take_a_photo'),
		takeVideo: () => takeWithCamera('video', 'Take_a_video'),
		chooseFromLibrary: () =>
			choose(() => {
				// The callback reads `picking`, which is set only once `openPicker` has returned,
				// so it must not be called before that. A failed pick still reaches the outer
				// catch through the returned promise.
				const picking = openPicker(place, () => void coverWhenLate(picking).catch(() => {}));
				return picking;
			}).catch(error => tellFailure(error, i18n.t('FileUpload_Error'))),
		chooseFile: () => choose(pickDocument).catch(log)
	};
}
