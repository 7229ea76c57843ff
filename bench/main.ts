/**
 * Measures the built client in Chromium, beside the least that a page could do for the same result, and fails when a limit
 * is missed. A folder with another build may be given.
 */
import { buildWeb } from '../scripts/build-web';
import { explainAndExit, webFolder } from '../scripts/project';
import { measureAnswering } from './calls';
import { measureEncryptedRoom } from './encryptedRoom';
import { measureFirstSync } from './firstSync';

import { measureMembers } from './members';
import { measureMemory } from './memory';
import { measureOpenPicker } from './openPicker';
import { measureOpenRoom } from './openRoom';
import { openLab } from './pages';
import { measureRedraws } from './redraws';
import { compareTimes, median, printReport } from './report';
import { measureRoomsSearch } from './roomsSearch';
import { measureStart } from './start';
import { openForms, openGallery, openGarden } from './storedRooms';
import { measureUpload } from './upload';

/**
 * Averages in report.ts leave out outliers only from ten times on: of 7 times none is dropped, of
 * 14 the fastest and the slowest are, which leaves 12.
 */
const RUNS = 7;

/** In milliseconds. Whoever types notices a longer wait. */
const KEY_LIMIT = 50;

/**
 * Without a folder the client is built first and taken from webFolder; with one, that build is
 * measured as it is. Nearly all measurements wait for the one before, so that they don't slow each
 * other down.
 */
async function bench(folder?: string): Promise<void> {
	if (!folder) await buildWeb();
	const lab = await openLab(folder ?? webFolder);
	try {
		// A language without a result simply has no row in the report.
		const [german, japanese] = await measureStart(lab, ['de', 'ja'], 2 * RUNS + 1);
		const garden = await openGarden(lab);
		const opening = await measureOpenRoom(lab, garden, 2 * RUNS);
		const openingPicker = await measureOpenPicker(lab, garden, RUNS);
		// Has to be the last to use the garden. It adds a script to the profile that would run in
		// all pages opened later, and it posts new messages, after which the stored selector no
		// longer points to the newest one.
		const redraws = await measureRedraws(lab, garden);
		await garden.profile.close();
		await garden.workspace.close();
		const gallery = await openGallery(lab);
		const openingPictures = await measureOpenRoom(lab, gallery, 2 * RUNS);
		await gallery.profile.close();
		await gallery.workspace.close();
		const forms = await openForms(lab);
		const openingForms = await measureOpenRoom(lab, forms, RUNS);
		await forms.profile.close();
		await forms.workspace.close();
		const sync = await measureFirstSync(lab, RUNS);
		const search = await measureRoomsSearch(lab, RUNS);
		const upload = await measureUpload(lab, RUNS);
		const encrypted = await measureEncryptedRoom(lab, RUNS);
		const answering = await measureAnswering(lab, RUNS);
		// Other work on the machine changes times, but no sizes, so these can be measured side by side.
		const memory = await Promise.all(Array.from({ length: 5 }, () => measureMemory(lab)));
		// Of five sizes the median is the third: the middle is 2.5, and both ceil(1.5) and
		// floor(2.5) give index 2. The two medians are taken separately and may come from
		// different runs.
		const warm = median(memory.map(size => size.warm));
		const after = median(memory.map(size => size.after));
		const members = await measureMembers(lab);

		// For a pair of times, the ratio is the client's average divided by the bare page's. The
		// pressed key has no bare page to compare with, so the fixed 50 ms stand in its place: 40
		// ms give 0.80 and keep the limit of 1, 60 ms give 1.20 and miss it. Ratios of memory are
		// taken from the bytes, not from the rounded texts.
		const areKept = printReport([
			...(german ? [compareTimes('Starting in German, beside English', german, 1.1)] : []),
			...(japanese ? [compareTimes('Starting in Japanese, beside English', japanese, 1.1)] : []),
			compareTimes('Opening a room with 10,000 stored messages', opening, 2),
			compareTimes('Opening a room with 200 pictures', openingPictures, 2),
			compareTimes('Opening a room with 100 forms', openingForms, 3),
			compareTimes('Opening the emoji picker again', openingPicker, 2),
			compareTimes('First sync of 2,000 rooms', sync, 2),
			compareTimes('Searching 2,000 rooms, once the typing has ended', search, 1.8),
			compareTimes('Sending a file of 100 MB', upload, 1.2),
			compareTimes('Opening an encrypted room with 1,000 unread messages', encrypted, 2),
			compareTimes('A key pressed meanwhile', { client: encrypted.keys, bare: [KEY_LIMIT] }, 1),
			compareTimes('From the press on "Answer" to the first sound', answering, 2),
			answering.redraws,
			{
				what: 'Memory after 100 rooms, beside that after 10',
				client: megabytes(after),
				bare: megabytes(warm),
				ratio: after / warm,
				limit: 1.2
			},
			{
				what: 'Memory for a list of 5,000 members',
				client: megabytes(members.client),
				bare: megabytes(members.bare),
				ratio: members.client / members.bare,
				limit: 1.5
			},
			...redraws
		]);
		// Only sets the code, because process.exit would end the process here and skip the closing
		// of the lab below.
		if (!areKept) process.exitCode = 1;
	} finally {
		await lab.close();
	}
}

/**
 * Counts in millions of bytes, so 12,345,678 becomes "12.3 MB".
 */
const megabytes = (bytes: number) => `${(bytes / 1e6).toFixed(1)} MB`;

bench(process.argv[2]).catch(explainAndExit);
