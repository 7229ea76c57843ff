import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { readAsDataUrl } from '@/platform/files/files';
import { openCamera, openCropper } from '@/platform/files/pickers';
import type { PickedFile } from '@/platform/files/pickerTypes';
import type { AvatarChoice } from './avatarChoice';

const QUALITY = 0.8;

/**
 * A picture of the user's, of which they take a part. It is read at once only where the workspace takes no files but
 * pictures within the call. A user who gives up has chosen nothing.
 */
export function usePickAvatar(includeBase64: boolean, onPick: (choice: Partial<AvatarChoice>) => void) {
	async function take([file]: PickedFile[]): Promise<void> {
		if (!file) return;
		const { path, mime = 'image/jpeg' } = file;
		const data = includeBase64 ? await readAsDataUrl(path, mime) : '';
		onPick({ url: path, data, contentType: mime, service: 'upload' });
	}

	const texts = () => ({ choose: i18n.t('Choose'), cancel: i18n.t('Cancel'), crop: i18n.t('Crop_photo') });

	return {
		async takePhoto(): Promise<void> {
			const more = {
				take: i18n.t('Take_a_photo'),
				stop: i18n.t('Stop_recording'),
				switchCamera: i18n.t('Switch_camera')
			};
			try {
				const options = { mediaType: 'photo', cropping: true, quality: QUALITY, isFront: true } as const;
				await take(await openCamera({ ...options, texts: { ...texts(), ...more } }));
			} catch (error) {
				log(error);
				showErrorAlert(i18n.t('Camera_unavailable'), more.take);
			}
		},
		chooseFromLibrary: () =>
			openCropper({ quality: QUALITY, texts: texts() })
				.then(take)
				.catch(error => tellFailure(error, i18n.t('error-invalid-file-type')))
	};
}
