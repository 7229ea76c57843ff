/*
 * Runs `toggleReaction` against a workspace started for the test, whose `traffic` can hold back or
 * refuse the next call of a given name. A test seeds a message there and, where the local state
 * matters, stores it on the device with `updateMessages` before pressing. The outcome is then read
 * from the workspace's records, from the stored rows or from both. The `workspace` variable is
 * shared, so a test must assign it before `afterEach` ends the session.
 */
import { waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { findNotes } from '@/database/notes';
import { connectedWorkspace, currentWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn } from '@/server/testSession';
import { Refusal } from '../../../workspace/server/refusal';
import type { Workspace } from '../../../workspace/startWorkspace';
import { getSingleMessage } from './lookups';
import { toggleReaction } from './reactions';
import { markMessage, takeUpMarks } from './sending/markMessage';
import { RID, startInRoom, storedRows } from './testRoom';
import { updateMessages } from './updateMessages';

let workspace: Workspace;
afterEach(() => endSession(workspace));

const ID = 'message0000000001';

test('a reaction shows at once, and goes again when the workspace refuses it', async () => {
	const seed = { _id: ID, from: 'bob', text: 'Ready', reactions: { ':tada:': ['bob'] } };
	workspace = await startInRoom([seed]);
	await updateMessages(
		{ rid: RID, update: [await getSingleMessage(ID, connectedWorkspace())] },
		connectedWorkspace().database
	);
	const [message] = await storedRows();
	const states: string[] = [];
	// Observing a row emits its present state first, so `states` begins with bob's reaction before
	// anything is pressed.
	const observed = message?.observe().subscribe(({ reactions }) => {
		states.push((reactions ?? []).map(({ emoji, usernames }) => emoji + usernames.join('+')).join(' '));
	});

	await toggleReaction(':tada:', ID, connectedWorkspace());
	expect(workspace.records.messages.find(ID)?.reactions).toMatchObject({ ':tada:': { usernames: ['bob', 'alice'] } });
	// The colons are stripped and put back, so `tada` meets the `:tada:` of the press before and
	// takes alice's reaction away.
	await toggleReaction('tada', ID, connectedWorkspace());
	await toggleReaction({ name: 'party', extension: 'svg' }, ID, connectedWorkspace());
	expect(states).toEqual([':tada:bob', ':tada:bob+alice', ':tada:bob', ':tada:bob :party:alice']);

	await expect(toggleReaction('no emoji', ID, connectedWorkspace())).rejects.toBeTruthy();
	// The first four states are those checked above; the refused reaction adds two, one for
	// showing it and one for removing it.
	expect(states.slice(4)).toEqual([':tada:bob :party:alice :no emoji:alice', ':tada:bob :party:alice']);
	observed?.unsubscribe();
});

test('the same reaction pressed on two devices at once stays', async () => {
	workspace = await startInRoom([{ _id: ID, from: 'bob', text: 'Ready', reactions: { ':tada:': ['alice'] } }]);
	// This device hasn't heard of the other one's yet.
	await updateMessages(
		{ rid: RID, update: [{ ...(await getSingleMessage(ID, connectedWorkspace())), reactions: {} }] },
		connectedWorkspace().database
	);
	// With no reaction stored here, the press asks for `isWanted: true` instead of a flip, which
	// leaves alice in place at the workspace.
	await toggleReaction('tada', ID, connectedWorkspace());
	expect(workspace.records.messages.find(ID)?.reactions).toMatchObject({ ':tada:': { usernames: ['alice'] } });
});

test.each([false, true])(
	'a reaction that is taken back while it is on its way is gone (refused: %s)',
	async isRefused => {
		workspace = await startInRoom([{ _id: ID, from: 'bob', text: 'Ready' }]);
		await updateMessages(
			{ rid: RID, update: [await getSingleMessage(ID, connectedWorkspace())] },
			connectedWorkspace().database
		);
		const release = workspace.traffic.holdNext('chat.react');
		// One refusal for each press. The second press falls back on what the first one ends with,
		// which is no reaction; falling back on the opposite of its own wish would bring the
		// reaction back.
		if (isRefused)
			for (let time = 0; time < 2; time++) workspace.traffic.refuseNext('chat.react', new Refusal('no', 'No'));
		const presses = [
			toggleReaction('tada', ID, connectedWorkspace()),
			toggleReaction('tada', ID, connectedWorkspace())
		];
		await new Promise(resolve => setTimeout(resolve, 200));
		release();
		// Refused presses may reject, and the checks below must run all the same.
		await Promise.allSettled(presses);
		expect(workspace.records.messages.find(ID)?.reactions ?? {}).toEqual({});
		expect((await storedRows())[0]?.reactions ?? []).toEqual([]);
	}
);

test.each([
	['star', 'chat.starMessage', () => markMessage({ messageId: ID, isWanted: true }, connectedWorkspace())],
	['reaction', 'chat.react', () => toggleReaction('tada', ID, connectedWorkspace())]
])('a %s that was on its way when the page closed arrives with one of the next logins', async (_, call, press) => {
	workspace = await startInRoom([{ _id: ID, from: 'bob', text: 'Ready' }]);
	workspace.traffic.holdNext(call);
	void press().catch(() => {});
	// The page may close only once the call is on its way.
	await waitFor(() => expect(workspace.traffic.named(call)).toHaveLength(1));
	await currentWorkspace()?.leave();
	openWorkspace(workspace.url);
	await signIn('alice');
	// A proxy may answer while the workspace itself is still starting.
	workspace.traffic.refuseNext(call, new Refusal('', 'Bad gateway', 502));
	for (let login = 0; login < 2; login++) await takeUpMarks(connectedWorkspace());
	const { stars } = workspace.records.messages;
	const { reactions = {} } = workspace.records.messages.find(ID) ?? {};
	// Either list stays empty in the other's case, so a single entry also rules out a mark that
	// arrived twice.
	expect([...(stars.get(ID) ?? []), ...Object.keys(reactions)]).toHaveLength(1);
	expect(findNotes(activeDatabase())).toEqual([]);
});
