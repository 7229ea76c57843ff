/*
 * Follows five files in web storage through the life of a composer and checks which of them still
 * exist at the end.
 */
import { getFileInfo } from '@/platform/files/files';
import { addFile } from '@/platform/files/files.web';
import { createComposerStore } from './composerStore';

test('gives back what is taken out, what is left with the room and what comes later, but nothing that is sent', async () => {
	const { actions } = createComposerStore().getState();
	const names = ['taken out', 'sent', 'refused', 'left', 'late'];
	const [out, sent, refused, left, late] = names.map(name => ({
		path: addFile(new Blob([name]), name),
		mime: 'text/plain',
		size: 1,
		canUpload: name !== 'refused'
	}));
	if (!out || !sent || !refused || !left || !late) throw new Error('A file is missing');
	// Both `sent` and `refused` are in the list when it is cleared. They differ in `canUpload`,
	// and only the one that could be uploaded is expected to outlive the clearing.
	actions.addAttachments([out, sent, refused]);
	actions.removeAttachment(out.path);
	actions.clearAttachments();
	actions.addAttachments([left]);
	actions.end();
	actions.addAttachments([late]);
	const kept = await Promise.all(
		[out, sent, refused, left, late].map(async ({ path }) => (await getFileInfo(path)).exists)
	);
	expect(kept).toEqual([false, true, false, false, false]);
});
