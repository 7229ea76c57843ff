import { isPermitted } from '@/helpers/roomRights';
import { canUploadFile } from '@/lib/canUploadFile';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import type { KnownRoom } from '@/views/roomInfo/params';

/** Notes on a file whether the workspace would take it, and why not. */
export function useUploadCheck({ roles }: KnownRoom): (file: ComposerAttachment) => ComposerAttachment {
	const allowList = useSetting('FileUpload_MediaTypeWhiteList');
	const maxFileSize = useSetting('FileUpload_MaxFileSize');
	const holders = useAppSelector(({ permissions }) => permissions['mobile-upload-file']);
	const ownRoles = useAppSelector(state => getUserSelector(state)?.roles);
	// A workspace that lets nobody has the permission, and an empty list.
	const permissionToUploadFile = !holders || isPermitted(holders, ownRoles, roles);
	return file => {
		const result = canUploadFile({ file, allowList, maxFileSize, permissionToUploadFile });
		return { ...file, canUpload: result.success, error: result.success ? undefined : result.error };
	};
}
