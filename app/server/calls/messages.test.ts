/*
 * Checks how calls about messages, typing, threads and commands shape their requests for different
 * versions, and how a refused edit of a file's text is reported. Most tests run a call through one
 * helper, which ignores the outcome and returns what the workspace received. Each test starts its
 * own session, so pretended versions and recorded traffic don't carry over.
 */
import { Sdk } from '@/server/service';
import { endSession, pretendVersion, signIn, startSession } from '@/server/testSession';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import { editMediaMessage, emitTyping, getMessages, getThreadsList, readThreads, runSlashCommand } from './messages';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startSession();
	await signIn('alice');
});
afterEach(() => endSession(workspace));

/** What the last call of this name brought, whether or not the workspace agreed to it. */
async function sent(name: string, call: () => Promise<unknown>): Promise<unknown> {
	await call().catch(() => {});
	return workspace.traffic.named(name).at(-1)?.given;
}

// From 7.0.0 the ids are joined by commas; before, they go into a JSON query. The empty starredIds
// adds nothing to either.
it.each([
	['7.0.0', { mentionIds: 'a,b' }],
	['6.9.0', { query: JSON.stringify({ 'mentions._id': { $in: ['a', 'b'] } }) }]
])('asks version %s for the messages that mention somebody', async (version, filters) => {
	pretendVersion(workspace, version);
	const query = { roomId: 'r', type: 'c', offset: 50, mentionIds: ['a', 'b'], starredIds: [] };
	const common = { roomId: 'r', offset: '50', sort: '{"ts":-1}' };
	expect(await sent('channels.messages', () => getMessages(query, Sdk))).toEqual({ ...common, ...filters });
});

// Stopping is an empty list of activities from 4.0.0 on, and false before, where the thread's id
// is dropped too.
it.each([
	['4.0.0', ['r/user-activity', 'alice', [], { tmid: 't' }]],
	['3.9.0', ['r/typing', 'alice', false]]
])('tells version %s that the user has stopped typing', async (version, parameters) => {
	pretendVersion(workspace, version);
	expect(await sent('stream-notify-room', () => emitTyping('r', false, { tmid: 't' }, Sdk))).toEqual(parameters);
});

it('leaves out what has no value', async () => {
	const list = { rid: 'r', count: 50, offset: 0, text: '' };
	expect(await sent('chat.getThreadsList', () => getThreadsList(list, Sdk))).toEqual({
		rid: 'r',
		count: '50',
		offset: '0'
	});
	const command = { command: 'me', roomId: 'r', params: 'waves' };
	// Neither missing id arrives: tmid is never put in, and JSON leaves out an undefined
	// triggerId.
	expect(await sent('commands.run', () => runSlashCommand('me', 'r', 'waves', undefined, undefined, Sdk))).toEqual(
		command
	);
	// Below 3.4.0 readThreads answers undefined without asking the workspace.
	pretendVersion(workspace, '3.3.0');
	expect(await readThreads('t', Sdk)).toBeUndefined();
	expect(workspace.traffic.named('readThreads')).toEqual([]);
});

it('says why the text of a file could not be changed', async () => {
	expect(store.getState().login.user.token).toBeTruthy();
	// The final dot demands at least one character of reason after the colon.
	await expect(editMediaMessage('r', 'f', { msg: 'New' })).rejects.toThrow(/^Failed to edit media message: ./);
});
