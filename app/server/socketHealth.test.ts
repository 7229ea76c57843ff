/*
 * Tests how a connection is judged and brought back, with a connected client for each test.
 * `client.ddp` is the driver, and the `ddp` within it is the socket whose events and `connection`
 * show whether a new connection was opened. Pausing the workspace makes attempts to connect fail
 * until it is resumed.
 */
import { waitFor } from '@testing-library/react';
import type { Workspace } from '../../workspace/startWorkspace';
import { currentWorkspace } from './connectedWorkspace';
import { classifySocketHealth, recoverSocket } from './socketHealth';
import { endSession, startSession } from './testSession';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startSession();
	await currentWorkspace()?.client.connect();
});
afterEach(() => endSession(workspace));

// With a ping interval of 10 seconds the limit is 20: a silence of 25 seconds means lost, one of 5
// calls for a ping. Without a connection the silence doesn't matter.
test.each([
	[false, 0, 'reopen'],
	[true, 25_000, 'reopen'],
	[true, 5000, 'round-trip-check']
])('connected: %s, silent for %d ms', (connected, silence, health) => {
	expect(classifySocketHealth({ connected, lastPing: Date.now() - silence, pingInterval: 10_000 })).toBe(health);
});

test('a live connection is kept, a silent one replaced, once for all who ask', async () => {
	const socket = currentWorkspace()?.client.ddp.ddp;
	const before = socket?.connection;
	await expect(recoverSocket()).resolves.toBe('confirmed-alive');
	expect(socket?.connection).toBe(before);

	// Puts the last ping decades back, so the connection counts as silent and is replaced without
	// a probe.
	if (socket) socket.lastPing = 0;
	const connecting = jest.fn();
	socket?.on('connecting', connecting);
	await expect(Promise.all([recoverSocket(), recoverSocket()])).resolves.toEqual(['reopened', 'reopened']);
	expect(connecting).toHaveBeenCalledTimes(1);
	expect(socket?.connected).toBe(true);
});

test('who asks again after a failed attempt brings the next one at once', async () => {
	const socket = currentWorkspace()?.client.ddp.ddp;
	const lost = jest.fn();
	const connecting = jest.fn();
	socket?.on('close', lost);
	await workspace.pause();
	const recovery = recoverSocket();
	// The second close comes from an attempt that failed, so by now the recovery is waiting for
	// its next one.
	await waitFor(() => expect(lost.mock.calls.length).toBeGreaterThan(1));
	await workspace.resume();
	socket?.on('connecting', connecting);
	void recoverSocket();
	// Checked without waiting: `recoverSocket` reaches `hurry` before its first pause, so the
	// attempt has to start within the call itself.
	expect(connecting).toHaveBeenCalledTimes(1);
	await expect(recovery).resolves.toBe('reopened');
});

test('a workspace that is away holds up only itself', async () => {
	const client = currentWorkspace()?.client;
	await workspace.pause();
	const left = recoverSocket();
	const other = await startSession();
	// The first recovery is still pending. Recoveries are kept by driver, so this workspace gets
	// one of its own and doesn't join that one.
	await currentWorkspace()?.client.connect();
	await expect(recoverSocket()).resolves.toBe('confirmed-alive');
	await endSession(other);
	// Ends the pending recovery while its workspace is still paused, so that `left` can settle.
	await client?.disconnect();
	await left;
	await workspace.resume();
});

test('an abort releases its caller, and without a workspace there is nothing to recover', async () => {
	const controller = new AbortController();
	// Both callers share one recovery. The abort releases the second, and the first still gets its
	// result.
	const others = recoverSocket();
	const own = recoverSocket({ abortSignal: controller.signal });
	controller.abort();
	await expect(own).resolves.toBe('abandoned');
	await expect(recoverSocket({ abortSignal: controller.signal })).resolves.toBe('abandoned');
	await expect(others).resolves.toBe('confirmed-alive');
	await currentWorkspace()?.leave();
	await expect(recoverSocket()).resolves.toBe('no-socket');
});
