/*
 * Checks when canUploadFile lets a file through and which error it names otherwise.
 */
import { canUploadFile } from './canUploadFile';

const jpeg = { path: 'file:///a.jpg', size: 10, mime: 'image/jpeg' };
const mp4 = { ...jpeg, mime: 'video/mp4' };
const allowed = { allowList: 'image/*, application/pdf', maxFileSize: -1, permissionToUploadFile: true };

// A file of 10 bytes passes a limit of 10 and fails one of 9. Without a file even a missing
// permission doesn't matter, since that is looked at later.
test.each([
	[{ ...allowed, file: jpeg }, undefined],
	[{ ...allowed, file: { ...jpeg, mime: 'application/pdf' } }, undefined],
	[{ ...allowed, file: mp4 }, 'error-invalid-file-type'],
	[{ ...allowed, file: { path: 'a' } }, 'error-invalid-file-type'],
	[{ ...allowed, file: mp4, allowList: '*' }, undefined],
	[{ ...allowed, file: mp4, allowList: '' }, undefined],
	[{ ...allowed, file: jpeg, maxFileSize: 9 }, 'error-file-too-large'],
	[{ ...allowed, file: jpeg, maxFileSize: 10 }, undefined],
	[{ ...allowed, file: jpeg, permissionToUploadFile: false }, 'error-not-permission-to-upload-file'],
	[{ ...allowed, file: undefined, permissionToUploadFile: false }, undefined]
])('%j: %p', (upload, error) => {
	expect(canUploadFile(upload)).toEqual(error ? { success: false, error } : { success: true });
});
