/** Puts the pictures and videos of messages into the user's own gallery. */
import type { Attachment } from '@/database/models/values';
import { formatAttachmentUrl } from '@/helpers/attachmentUrl';
import { getFilename } from '@/helpers/fileNames';
import i18n from '@/i18n';
import log from '@/lib/log';
import { showToast } from '@/lib/signals/toast';
import { deleteFile, documentDirectory } from '@/platform/files/files';
import { askForGallery, saveToGallery } from '@/platform/files/gallery';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { decrypt } from './downloads';
import { fileDownload, onceAtATime, openElsewhere } from './fileDownload';
import { findMedia, sourceOfMedia } from './persistMessage';

/** Tells the user how it went. */
export async function saveMedia(attachment: Attachment): Promise<void> {
	const source = sourceOfMedia(attachment);
	// The attachment's address is the key, so taps on the same picture count as one job. Without
	// an address nothing happens, not even a toast.
	if (source) await onceAtATime(source, () => save(attachment));
}

async function save(attachment: Attachment): Promise<void> {
	const { title, image_url, image_type, video_type, encryption, hashes } = attachment;
	const { user, server } = connectedWorkspace();
	const address = await findMedia(attachment);
	const url = formatAttachmentUrl(address, user.id ?? '', user.token ?? '', server);
	const type = image_url ? 'image' : 'video';
	// The query would end up in the name: "/a/b.png?x=1" has to give "/a/b.png".
	const [path = ''] = address.split(/[?#]/);
	const name = getFilename({ title, url: path, type, mimeType: image_url ? image_type : video_type });
	try {
		await askForGallery({
			title: i18n.t('Write_External_Permission'),
			message: i18n.t('Write_External_Permission_Message')
		});
		// A copy in the app's own folder goes straight to the gallery and stays where it is. What
		// is downloaded below is just a stopover.
		if (address.startsWith(documentDirectory)) {
			await saveToGallery(address, name);
		} else {
			const uri = await fileDownload(url, undefined, name);
			// The gallery is given the same uri afterwards, so decryption has to be finished by
			// then.
			if (encryption) await decrypt({ uri, encryption, checksum: hashes?.sha256 });
			await saveToGallery(uri, name);
			// Not awaited: a failed deletion is logged and doesn't turn a successful save into an
			// error.
			deleteFile(uri).catch(log);
		}
		showToast(i18n.t('saved_to_gallery'));
	} catch (error) {
		// An encrypted file isn't handed on, since its address yields nothing that can be viewed.
		if (!encryption && (await openElsewhere(url, error))) return;
		log(error);
		showToast(i18n.t(image_url ? 'error-save-image' : 'error-save-video'));
	}
}
