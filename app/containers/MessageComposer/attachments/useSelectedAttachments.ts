import { getFilenameFromUri } from '@/helpers/fileNames';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { canUploadFile } from '@/lib/canUploadFile';
import { showToast } from '@/lib/signals/toast';
import { beginningOf } from '@/lib/text';
import type { PickedFile } from '@/platform/files/pickerTypes';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import { useSetting } from '@/store/useSetting';
import { useRoomContext } from '../../room/RoomContext';
import { useAltTextSupported } from '../../room/useAltTextSupported';
import { useBegun } from '../composerStore';
import { useCanUploadFile } from './useCanUploadFile';
import { useOpenShareView } from './useOpenShareView';

/**
 * Takes files into the composer, whichever way they came. One that the workspace wouldn't take is marked, and not sent.
 * Older workspaces know a caption for each file, which is written on a screen of its own.
 */
export function useSelectedAttachments(): (picked: readonly PickedFile[]) => void {
	const { rid } = useRoomContext();
	const hasOneCaption = useAltTextSupported();
	const openShareView = useOpenShareView();
	const { addAttachments } = useBegun().getState().actions;
	const permissionToUploadFile = useCanUploadFile(rid);
	const allowList = useSetting('FileUpload_MediaTypeWhiteList');
	const maxFileSize = useSetting('FileUpload_MaxFileSize');

	return function handleSelectedAttachments(picked) {
		if (!hasOneCaption) {
			openShareView(picked);
			return;
		}
		const attachments = picked.map(file => {
			const check = canUploadFile({ file, allowList, maxFileSize, permissionToUploadFile });
			return {
				...file,
				filename: file.filename || getFilenameFromUri(file.path),
				canUpload: check.success,
				error: check.success ? undefined : check.error
			};
		});
		if (attachments.length) addAttachments(attachments);
		tellRefused(attachments);
	};
}

/** A toast has room for a few words. */
const LONGEST_NAME = 60;

/** Says why the first of those that can't be sent is refused. */
export function tellRefused(attachments: readonly ComposerAttachment[]): void {
	const refused = attachments.find(({ error }) => error);
	if (refused?.error)
		showToast(joinTexts('value', i18n.t(refused.error), beginningOf(refused.filename ?? '', LONGEST_NAME)));
}
