/*
 * Checks the search for a call's peer against a running workspace, from both ends: the options
 * that the store offers, and the selectors that reached the workspace. Each test has its own
 * workspace with alice signed in.
 */
import { endSession, signIn, startSession } from '@/server/testSession';
import type { Workspace } from '../../../workspace/startWorkspace';
import { usePeerAutocompleteStore } from './peerSearch';

let workspace: Workspace;

beforeEach(async () => {
	workspace = await startSession();
	await signIn('alice');
});
afterEach(async () => {
	// The search store outlives a test, so its choice and options would reach the next one.
	usePeerAutocompleteStore.getState().reset();
	await endSession(workspace);
});

const state = () => usePeerAutocompleteStore.getState();
const search = (text: string, sipEnabled = false) => state().fetchOptions(text, { username: 'alice', sipEnabled });
const labels = () => state().options.map(({ type, label }) => `${type} ${label}`);
const selectors = () =>
	workspace.traffic
		.named('users.autocomplete')
		.map(({ given }) => JSON.parse((given as { selector: string }).selector));

test('what was typed may be a number, and people follow it without the user', async () => {
	// Blank text is trimmed to nothing and returns before any request, so no selector is recorded.
	await search(' ');
	expect([labels(), selectors()]).toEqual([[], []]);
	await search(' al ');
	expect(labels()).toEqual(['sip al']);
	await search('lind');
	expect(labels()).toEqual(['sip lind', 'user Bob Lindqvist']);
});

test('whoever is chosen is not offered again, nor anybody without a number where all calls go by telephone', async () => {
	state().setSelectedPeer({ type: 'user', value: 'b', label: 'Bob', username: 'bob', callerId: '2244' });
	await search('lind', true);
	// `$exists` comes from `sipEnabled`, `$ne` from the chosen peer's `callerId`.
	const $and = [{ freeSwitchExtension: { $exists: true } }, { freeSwitchExtension: { $ne: '2244' } }];
	expect(selectors()).toEqual([{ term: 'lind', exceptions: ['alice', 'bob'], conditions: { $and } }]);
});

test('only the answer to the latest question counts', async () => {
	const first = search('nora');
	const second = search('lind');
	// The second call raised the request count, so the answer for "nora" is dropped even if it
	// comes last.
	await Promise.all([first, second]);
	expect(labels()).toEqual(['sip lind', 'user Bob Lindqvist']);
	const late = search('nora');
	// `setFilter` raises the count too and empties the options.
	state().setFilter('');
	await late;
	expect(labels()).toEqual([]);
});
