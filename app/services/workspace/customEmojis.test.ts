/*
 * Runs the fetching of custom emoji against a test workspace and checks both ends: what lands in
 * the store, and what the workspace was asked for. Every test begins with a new session in which
 * alice is signed in, and ends that session afterwards. The cases go from a full first fetch, over
 * later fetches of changes alone, to the stream whose events start a fetch by themselves.
 */
import { waitFor } from '@testing-library/react';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession, pretendVersion, signIn, startSession } from '@/server/testSession';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import { emojiEvents, getCustomEmojis } from './customEmojis';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startSession();
	await signIn('alice');
});
afterEach(() => endSession(workspace));

const known = () => store.getState().customEmojis;
const later = () => new Promise(resolve => setTimeout(resolve, 5));

// 0.74.0 lies below 0.75.0 and so takes the branch that gets the whole list and filters it in the
// app; 8.4.0 asks for changes only.
test.each(['8.4.0', '0.74.0'])('keeps each emoji under its name and its aliases: %s', async version => {
	pretendVersion(workspace, version);
	await getCustomEmojis(connectedWorkspace());
	const party = { name: 'party', extension: 'svg' };
	expect(known()).toMatchObject({ party, celebrate: party, tada2: party, shipit: { name: 'shipit' } });

	const before = known();
	await getCustomEmojis(connectedWorkspace());
	// Compares identity, not content: a fetch without news must not dispatch, so the store still
	// holds the very same object.
	expect(known()).toBe(before);

	await later();
	workspace.records.emoji.add('wave', [], '#fff');
	workspace.records.emoji.remove('shipit');
	await getCustomEmojis(connectedWorkspace());
	expect(known().wave).toEqual({ name: 'wave', extension: 'svg' });
	// An old workspace doesn't tell what it has removed.
	expect('shipit' in known()).toBe(version === '0.74.0');
});

test('asks for everything with an empty time, and then for what is newer', async () => {
	await getCustomEmojis(connectedWorkspace());
	await getCustomEmojis(connectedWorkspace());
	expect(workspace.traffic.named('emoji-custom.list').map(({ given }) => given)).toEqual([
		{ updatedSince: '' },
		{ updatedSince: expect.stringMatching(/^\d{4}-.*Z$/) }
	]);
});

test('hears at once of those that come and go', async () => {
	await getCustomEmojis(connectedWorkspace());
	// From here on the test fetches nothing itself, so wave can only arrive, and party only go,
	// through the events of the stream.
	await connectedWorkspace().follow(emojiEvents);
	workspace.records.emoji.add('wave', [], '#fff');
	await waitFor(() => expect(known().wave).toBeDefined());
	workspace.records.emoji.remove('party');
	await waitFor(() => expect(known().party).toBeUndefined());
});
