/*
 * Runs the waiting attachments and corrections through real browser files, and checks which files
 * still exist and which names are still found. The places live in one map for all tests here, so
 * each test has to use up or forget what would disturb the next.
 */
import { getFileInfo } from '@/platform/files/files';
import { addFile } from '@/platform/files/files.web';
import { begunAt, forgetBegun, hasBegun, namesOfBegun } from './begun';

const SERVER = 'https://tea.example';

const pick = (name: string) => ({
	path: addFile(new Blob([name]), name),
	mime: 'text/plain',
	size: 1,
	canUpload: name !== 'refused'
});

test('gives back what is taken out, what is left with the room and what comes later, but nothing that is sent', async () => {
	// These actions stay bound to this state after the room is forgotten, which is how the late
	// file meets one that has ended.
	const { actions } = begunAt(SERVER, 'garden').getState();
	const [out, sent, refused, left, late] = ['taken out', 'sent', 'refused', 'left', 'late'].map(pick);
	if (!out || !sent || !refused || !left || !late) throw new Error('A file is missing');
	actions.addAttachments([out, sent, refused]);
	actions.removeAttachment(out.path);
	// Only the refused file is given back here; the sent one must outlive the list for its upload.
	actions.clearAttachments();
	actions.addAttachments([left]);
	forgetBegun(SERVER, 'garden');
	actions.addAttachments([late]);
	const kept = await Promise.all(
		[out, sent, refused, left, late].map(async ({ path }) => (await getFileInfo(path)).exists)
	);
	expect(kept).toEqual([false, true, false, false, false]);
});

test('what waits in a room goes with it and its threads, and the rest with the workspace', () => {
	// The last two merely begin like the first: a place matches whole or up to a space, so
	// "gardens" isn't in "garden".
	const places = [
		[SERVER, 'garden'],
		[SERVER, 'garden', 'weeds'],
		[SERVER, 'gardens'],
		['https://tea.example.org', 'garden']
	];
	for (const [server = '', rid = '', tmid] of places)
		begunAt(server, rid, tmid)
			.getState()
			.actions.keepCorrection({ messageId: 'm', text: [rid, tmid].join(' ') });
	// Joining an undefined thread leaves the trailing space.
	expect(namesOfBegun(SERVER)).toEqual(['garden ', 'garden weeds', 'gardens ']);
	forgetBegun(SERVER, 'garden');
	expect(namesOfBegun(SERVER)).toEqual(['gardens ']);
	forgetBegun(SERVER);
	expect([hasBegun(SERVER), hasBegun()]).toEqual([false, true]);
	forgetBegun('https://tea.example.org');
	expect(hasBegun()).toBe(false);
});

test('a correction also counts while a composer shows it', () => {
	const { showCorrection } = begunAt(SERVER, 'garden').getState().actions;
	showCorrection(() => 'Weeds');
	expect([hasBegun(SERVER), ...namesOfBegun(SERVER)]).toEqual([true, 'Weeds']);
	// Without a reader the default returns undefined, so nothing counts any more.
	showCorrection();
	expect(hasBegun(SERVER)).toBe(false);
});
