/** What the settings do with a whole session: the flows bring the screens back. */
import { waitFor } from '@testing-library/react';
import database, { activeDatabase } from '@/database/manager';
import i18n, { setLanguage } from '@/i18n';
import { guardForm } from '@/lib/navigation/leaveGuard';
import { alert } from '@/platform/window/alert';
import { restartApp } from '@/platform/window/restart';
import { noteConference } from '@/services/calls/mayEndCall';
import { begunAt, forgetBegun, hasBegun } from '@/services/messages/sending/begun';
import { changeLanguage } from '@/services/session/changeLanguage';
import { startAfresh } from '@/services/session/clearCache';
import { setUser } from '@/store/actions/login';
import { shareRequest } from '@/store/actions/share';
import { store } from '@/store/holder';
import { Refusal } from '../../workspace/server/refusal';
import { endFlows, isIn, openWorkspace, shorten, signInTo, startFlows, until } from './testFlows';

// The mocks show no dialog and restart nothing. The tests count the calls and press the buttons
// themselves.
jest.mock('@/platform/window/alert');
jest.mock('@/platform/window/restart');

beforeEach(async () => {
	// Calls are counted per test, and the language is shared by all tests of the file, so both
	// start afresh.
	jest.clearAllMocks();
	setLanguage('en');
	await startFlows();
});
afterEach(endFlows);

const countRooms = () => activeDatabase().get('subscriptions').query().fetchCount();
/** Resolves at that moment, which may be a short one. */
const loadingRoot = (text: string) =>
	new Promise<void>(resolve => {
		// Hears of changes from now on and not of the present state, so it has to be set up before
		// the work begins. It stops listening at the first match.
		const stop = store.subscribe(() => {
			const { app } = store.getState();
			if (app.root !== 'loading' || app.text !== text) return;
			stop();
			resolve();
		});
	});
const rooms = [
	{ name: 'general', members: ['alice'] },
	{ name: 'news', members: ['alice'] }
];

test('after the cache is cleared all rooms come back, also those that nobody has changed', async () => {
	const workspace = await openWorkspace({ rooms });
	await signInTo(workspace);
	await waitFor(async () => expect(await countRooms()).toBe(2));
	const { server, version } = store.getState().server;
	const shown = loadingRoot('Clearing cache.');
	// Not awaited at once: the loading screen has to be seen while the work is still going on.
	const clearing = startAfresh({ server, version });
	await shown;
	await clearing;
	// The old rooms are gone when the promise resolves and come back with the login that follows.
	// Without this check, rooms that had simply stayed would pass for fetched ones.
	expect(await countRooms()).toBe(0);
	await until(isIn(workspace));
	await waitFor(async () => expect(await countRooms()).toBe(2));
});

test('rooms stay when the device would not fetch them anew', async () => {
	const workspace = await openWorkspace({ rooms });
	await signInTo(workspace);
	await waitFor(async () => expect(await countRooms()).toBe(2));
	// Fails one write to the database of workspaces, and later writes go through again. The rooms
	// are in another database and must not be emptied after this failure.
	jest.spyOn(database.servers, 'write').mockRejectedValueOnce(new Error('The disk is full'));
	const { server, version } = store.getState().server;
	await startAfresh({ server, version });
	expect(await countRooms()).toBe(2);
	await until(({ app }) => app.root === 'inside');
});

test.each([
	['de', 'fr', 'answers', 'fr', 0, 0],
	['de', 'ar', 'answers', 'ar', 0, 1],
	['de', 'fr', 'refuses', 'de', 1, 0],
	['de', 'ar', 'refuses', 'de', 1, 0],
	['de', 'fr', 'is silent', 'de', 1, 0]
])('from %s to %s when the workspace %s: %s', async (...row) => {
	// In the second row, from `de` to `ar`, the answer brings one restart and no alert. When the
	// workspace refuses or is silent, `de` stays, with one alert and no restart, even for `ar`.
	const [before, chosen, answer, after, alerts, restarts] = row;
	const workspace = await openWorkspace();
	await signInTo(workspace);
	store.dispatch(setUser({ language: before }));
	if (answer === 'refuses')
		workspace.traffic.refuseNext('users.setPreferences', new Refusal('error-not-allowed', 'Not allowed'));
	if (answer === 'is silent') {
		// The request is held and gets no answer, so the wait of 10000 is cut to 10 for the test
		// to reach its end.
		shorten({ 10000: 10 });
		workspace.traffic.holdNext('users.setPreferences');
	}
	// Translated beforehand, as the language may be another one afterwards.
	const text = i18n.t('Change_language_loading');
	const shown = loadingRoot(text);
	const changing = changeLanguage(chosen);
	await shown;
	await changing;
	expect([i18n.locale, store.getState().login.user.language]).toEqual([after, after]);
	expect(alert).toHaveBeenCalledTimes(alerts);
	expect(restartApp).toHaveBeenCalledTimes(restarts);
	// The mocked restart does nothing, so the loading screen that it would have ended is still
	// there.
	expect(store.getState().app.root).toBe(restarts ? 'loading' : 'inside');
	if (after === chosen) {
		const [user] = await database.servers.get('users').query().fetch();
		expect(user?.language).toBe(chosen);
	}
});

test('neither another language nor an emptied cache ends a call unasked, or while a form keeps its user there', async () => {
	await signInTo(await openWorkspace({ rooms }));
	const endConference = noteConference();
	const forget = guardForm({ isUnsaved: () => true, letGo() {} });
	const { server, version } = store.getState().server;
	// The work has begun by the time it is passed in. Pressing the first button declines, after
	// which the promise must still resolve. The count of one shows that a single question was
	// asked, and clearing the mock lets the next call count from zero.
	const stay = async (work: Promise<void>, question: string) => {
		await waitFor(() => expect(alert).toHaveBeenCalled());
		const [title, , buttons] = jest.mocked(alert).mock.lastCall ?? [];
		buttons?.[0]?.onPress?.();
		await work;
		expect([title, jest.mocked(alert).mock.calls.length]).toEqual([question, 1]);
		jest.mocked(alert).mockClear();
	};
	// Form and call are both in the way here, and the form's question comes first. Declining it
	// ends the matter without a question about the call.
	await stay(startAfresh({ server, version }), 'Discard changes?');
	forget();
	await stay(startAfresh({ server, version }), 'End call');
	await stay(changeLanguage('ar'), 'End call');
	endConference();
	// With form and call gone, an attachment that hasn't been sent is enough to raise the question
	// again.
	begunAt(server, 'tea')
		.getState()
		.actions.addAttachments([{ path: 'file:///cache/leaves.jpg' }]);
	await stay(changeLanguage('ar'), 'Discard changes?');
	expect([store.getState().app.root, hasBegun()]).toEqual(['inside', true]);
	// What was begun is kept outside the store and would reach into the next test.
	forgetBegun();
});

test('a language that comes late takes nobody out of what they share by then', async () => {
	const workspace = await openWorkspace({ rooms });
	await signInTo(workspace);
	// Holds the answer back, so that sharing can begin between the request and its arrival.
	const release = workspace.traffic.holdNextAnswer('users.setPreferences');
	const changing = changeLanguage('ar');
	store.dispatch(shareRequest({ text: 'Hello' }));
	await until(({ app }) => app.root === 'shareExtension');
	release();
	await changing;
	expect(store.getState()).toMatchObject({ app: { root: 'shareExtension' }, share: { params: { text: 'Hello' } } });
	// The change to `ar` would otherwise restart the app, as in the table above, and the text
	// being shared would be lost.
	expect(restartApp).not.toHaveBeenCalled();
});
