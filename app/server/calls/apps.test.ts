/*
 * Checks when `interactWithApp` lets an act go out, by reading the choices that reached a started
 * workspace, in their order. Each test gets a fresh workspace and a signed-in user, but reports
 * the connection itself with `connectSuccess`, since the first test needs the time before it.
 */
import { waitFor } from '@testing-library/react';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import { connectSuccess } from '@/store/actions/connect';
import { loginSuccess } from '@/store/actions/login';
import { store } from '@/store/holder';
import type { LoginUser } from '@/store/types';
import { Refusal } from '../../../workspace/server/refusal';
import type { Workspace } from '../../../workspace/startWorkspace';
import { interactWithApp } from './apps';

const path = '/api/apps/ui.interaction/bicycle-workshop/';
const heard = () => workspace.traffic.named(path).map(({ given }) => (given as { choice: number }).choice);

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startSession();
	await signIn('alice');
	store.dispatch(loginSuccess(store.getState().login.user as LoginUser));
});
afterEach(() => endSession(workspace));

test('an app hears of an act only when its answer over the realtime connection can be heard', async () => {
	// Not awaited, because the call stays pending until `connectSuccess`. The round trip for "me"
	// below gives a request that goes out too early the time to show up.
	const telling = interactWithApp('bicycle-workshop', { choice: 1 }, connectedWorkspace()).catch(() => undefined);
	await connectedWorkspace().get('me');
	expect(heard()).toEqual([]);
	store.dispatch(connectSuccess());
	await telling;
	expect(heard()).toEqual([1]);
});

test('an app that may be told of only a few acts in a while hears of the next one as soon as it may', async () => {
	store.dispatch(connectSuccess());
	workspace.traffic.refuseNext(path, new Refusal('error-too-many-requests', 'Slow down', 429));
	await interactWithApp('bicycle-workshop', { choice: 1 }, connectedWorkspace()).catch(() => undefined);
	// One act is heard twice: the request refused with 429, then its repetition.
	expect(heard()).toEqual([1, 1]);
});

test('an app that keeps silent hears of two acts, then of the latest choice alone, and holds up nothing else', async () => {
	store.dispatch(connectSuccess());
	const releases = [1, 2].map(() => workspace.traffic.holdNext(path));
	const current = connectedWorkspace();
	const choose = (choice: number) => interactWithApp('bicycle-workshop', { choice }, current, 'parts');
	const choices: Promise<string>[] = [];
	for (const choice of [1, 2]) {
		choices.push(choose(choice));
		await waitFor(() => expect(heard()).toContain(choice));
	}
	// Choices 3 to 7 share the element "parts", so each replaces the one before it. When their
	// turn comes, 3 to 6 find 7 as the latest and end without a request.
	const answers = Promise.allSettled([...choices, ...[3, 4, 5, 6, 7].map(choose)]);
	await current.get('me');
	// Answered while both requests to the first app are still held, so turns are counted for each
	// app.
	await expect(interactWithApp('another-app', {}, current)).rejects.toThrow('404');
	for (const release of releases) release();
	await answers;
	expect(heard()).toEqual([1, 2, 7]);
});
