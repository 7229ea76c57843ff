interface UploadCheck {
	file?: { path?: string; size?: number; mime?: string } | null;
	/** The MIME types that the workspace takes, separated by commas; absent or "*": all of them. */
	allowList?: string | null;
	/** In bytes; 0, -1 or none: no limit. */
	maxFileSize?: number | null;
	permissionToUploadFile?: boolean;
}

/** Also the key of the text for the user. */
export type UploadFault = 'error-file-too-large' | 'error-not-permission-to-upload-file' | 'error-invalid-file-type';

/** Whether the workspace would take the file. `error` is the key of the text that says why not. */
export function canUploadFile({
	file,
	allowList,
	maxFileSize,
	permissionToUploadFile
}: UploadCheck): { success: true } | { success: false; error: UploadFault } {
	// What has no file on this device yet is checked when it gets one.
	if (!file?.path) return { success: true };
	if (maxFileSize && maxFileSize > -1 && (file.size ?? 0) > maxFileSize) {
		return { success: false, error: 'error-file-too-large' };
	}
	if (!permissionToUploadFile) return { success: false, error: 'error-not-permission-to-upload-file' };
	if (!allowList || allowList === '*' || isListed(file.mime, allowList)) return { success: true };
	return { success: false, error: 'error-invalid-file-type' };
}

function isListed(mime: string | undefined, allowList: string): boolean {
	if (!mime) return false;
	const accepted = allowList.replaceAll(' ', '').split(',');
	return accepted.includes(mime) || accepted.includes(mime.replace(/\/.*/, '/*'));
}
