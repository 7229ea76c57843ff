import { waitFor } from '@testing-library/react';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import type { Workspace } from '../../../workspace/startWorkspace';
import { interactWithApp } from './apps';

let workspace: Workspace;
afterEach(() => endSession(workspace));

test('an app that keeps silent hears of two acts, then of the latest choice alone, and holds up nothing else', async () => {
	workspace = await startSession();
	await signIn('alice');
	const path = '/api/apps/ui.interaction/bicycle-workshop/';
	const releases = [1, 2].map(() => workspace.traffic.holdNext(path));
	const heard = () => workspace.traffic.named(path).map(({ given }) => (given as { choice: number }).choice);
	const current = connectedWorkspace();
	const choices = [1, 2, 3, 4, 5, 6, 7].map(choice =>
		interactWithApp('bicycle-workshop', { choice }, current, 'parts')
	);
	const answers = Promise.allSettled(choices);
	await waitFor(() => expect(heard()).toEqual([1, 2]));
	await current.get('me');
	await expect(interactWithApp('another-app', {}, current)).rejects.toThrow('404');
	for (const release of releases) release();
	await answers;
	expect(heard()).toEqual([1, 2, 7]);
});
