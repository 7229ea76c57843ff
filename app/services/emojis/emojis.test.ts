/*
 * Runs the emoji services against a workspace: picks are counted into its database, read back in
 * order of use, and searched together with the built-in names. Tests in the workspace start a
 * session of their own and sign in first, because picks and searches go through the connected
 * workspace. The first test needs only the built-in lists, and the last shows what is left without
 * a workspace.
 */
import { DEFAULT_EMOJIS, loadEmojis } from '@/lib/emoji/emojis';
import { getShortnames, loadShortnames } from '@/lib/emoji/shortnames';
import { connectedWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import type { Workspace } from '../../../workspace/startWorkspace';
import { logout } from '../session/logout';
import { getCustomEmojis } from '../workspace/customEmojis';
import { addFrequentlyUsed, getFrequentlyUsedEmojis, knownFrequentlyUsedEmojis } from './frequentlyUsed';
import { searchEmojis } from './searchEmojis';

test('every emoji that can be picked shows as a picture', async () => {
	const { emojis, words } = await loadEmojis();
	await loadShortnames();
	const known = getShortnames();
	expect([...emojis, ...DEFAULT_EMOJIS].filter(name => !known?.has(`:${name}:`))).toEqual([]);
	// searchEmojis reads words[index] for emojis[index], so a name that stands twice or a missing
	// entry would pair names with the wrong words.
	expect(new Set(emojis).size).toBe(words.length);
});

describe('in a workspace', () => {
	let workspace: Workspace;
	beforeEach(async () => {
		workspace = await startSession();
		await signIn('alice');
	});
	afterEach(() => endSession(workspace));

	test('the most used emoji lead, and a short list is filled up', async () => {
		// Named like a usual emoji on purpose: fillUp compares strings with this object, so the
		// plain 'heart' is still added.
		const party = { name: 'heart', extension: 'svg' };
		// Six picks at once must count 3, 2 and 1. A row looked up outside the write could be
		// created twice.
		await Promise.all(['joy', 'rocket', 'rocket', party, party, party].map(addFrequentlyUsed));
		expect(await getFrequentlyUsedEmojis()).toEqual([party, 'rocket', 'joy']);

		const filled = await getFrequentlyUsedEmojis(true);
		expect(filled.slice(0, 5)).toEqual([party, 'rocket', 'joy', 'thumbsup', 'heart']);
		expect(filled).toHaveLength(DEFAULT_EMOJIS.length);
	});

	test('whoever signs in next sees nothing of what somebody else has used', async () => {
		await addFrequentlyUsed('rocket');
		expect(knownFrequentlyUsedEmojis()).toEqual(['rocket']);
		await logout({ server: workspace.url });
		openWorkspace(workspace.url);
		// Undefined means not read yet; an empty list would mean read and found empty.
		expect(knownFrequentlyUsedEmojis()).toBeUndefined();
		expect(await getFrequentlyUsedEmojis()).toEqual([]);
	});

	test('emoji are found by their names and by the words that people have for them', async () => {
		await getCustomEmojis(connectedWorkspace());
		expect((await searchEmojis('part')).slice(0, 2)).toEqual([{ name: 'party', extension: 'svg' }, 'partying_face']);
		expect(await searchEmojis('thumbs up')).toEqual(['thumbsup']);
		expect((await searchEmojis('Smile'))[0]).toBe('smiley');
		expect(await searchEmojis('no such thing')).toEqual([]);
		// Each name includes the empty text.
		expect((await searchEmojis('')).length).toBeGreaterThan(1800);
	});
});

test('without a workspace there are the usual emoji', async () => {
	await expect(addFrequentlyUsed('joy')).resolves.toBeUndefined();
	expect(await getFrequentlyUsedEmojis(true)).toEqual(DEFAULT_EMOJIS);
	expect(await getFrequentlyUsedEmojis()).toEqual([]);
});
