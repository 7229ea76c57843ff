/*
 * Runs the settings code against a test workspace, from the request through the store and database
 * to the remembered server record. Each test first calls connect, which sets the shared workspace
 * that addServer and the cleanup rely on. Clearing the store and then calling setSettings plays
 * the next start of the app, as the values can then come only from the database. The later tests
 * switch workspaces or delay an answer while a fetch is under way.
 */
import { waitFor } from '@testing-library/react';
import database, { getDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { connectedWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import { endSession, pretendVersion, startSession } from '@/server/testSession';
import { clearSettings, updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import { getLoginSettings, getSettings, setSettings } from './publicSettings';

let workspace: Workspace;
afterEach(() => endSession(workspace));

async function connect(settings: Readonly<Record<string, unknown>> = {}, version = '8.0.0'): Promise<void> {
	workspace = await startSession({ settings, version });
}

async function addServer(fields: object = {}) {
	const servers = database.servers.get('servers');
	return database.servers.write(() =>
		servers.create(created => {
			// The record's id is the workspace's address, the same key that getSettings hands to
			// rememberSettings, so this needs a connected workspace.
			created._raw.id = workspace.url;
			copyFields(created, fields);
		})
	);
}

const stored = (): Readonly<Record<string, unknown>> => store.getState().settings;

// The two versions lie on either side of 7.0.0, where settingsAddress changes from a JSON query to
// a plain list of ids.
test.each(['6.13.0', '8.0.0'])('fetches all pages, and remembers every value: %s', async version => {
	const settings = {
		Hide_System_Messages: ['uj', 'mute_unmute'],
		// The database's column for it holds booleans.
		Omnichannel_call_provider: 'default-provider',
		Message_GroupingPeriod: 0,
		Unknown: 'x'
	};
	await connect(settings, version);
	await getSettings();
	await getSettings();
	const offsets = workspace.traffic.named('settings.public').map(({ given }) => (given as { offset: string }).offset);
	// Each offset is the number of settings fetched so far: the first page brought 50, the second
	// the rest. The second getSettings starts again at 0.
	expect(offsets).toEqual(['0', '50', '0', '50']);

	// One mute_unmute becomes two kinds of message, and Unknown is dropped because defaultSettings
	// doesn't have it.
	const expected = { ...settings, Hide_System_Messages: ['uj', 'user-muted', 'user-unmuted'], Unknown: undefined };
	for (const [id, value] of Object.entries(expected)) expect(stored()[id]).toEqual(value);

	const fetched = stored();
	store.dispatch(clearSettings());
	await setSettings(connectedWorkspace());
	// The icon is an object and fits none of the four value columns, so its row holds only nulls
	// and it doesn't survive the restart.
	expect(stored()).toEqual({ ...fetched, Assets_favicon_512: undefined });
	expect(stored().Site_Url).toBeUndefined();
});

test('a value of a wrong type reaches neither the store nor the next start, and leaves the others alone', async () => {
	const wrong = {
		CDN_PREFIX: 5,
		Site_Name: { en: 'Ours' },
		UI_Use_Real_Name: 'yes',
		Message_GroupingPeriod: '300',
		Hide_System_Messages: 'uj',
		Assets_favicon_512: 'icon'
	};
	await connect({ ...wrong, Message_TimeFormat: 'HH:mm' });
	const server = await addServer({ name: 'Before' });
	await getSettings();
	const expectClean = () => {
		// The id is compared along with the value so that a failure tells which setting got
		// through.
		for (const id of Object.keys(wrong)) expect([id, stored()[id]]).toEqual([id, undefined]);
		expect(stored().Message_TimeFormat).toBe('HH:mm');
	};
	expectClean();
	// A refused Site_Name is undefined, and serverFields leaves undefined fields out, so the old
	// name stays.
	expect(server.name).toBe('Before');

	// An earlier version of the app has stored what came.
	const row = await getDatabase(workspace.url).get('settings').find('CDN_PREFIX');
	// getSettings has made this row with empty columns. The 5 is put in by hand to show that
	// setSettings checks stored values again.
	await row.database.write(() => row.update(() => copyFields(row, { valueAsNumber: 5 })));
	store.dispatch(clearSettings());
	await setSettings(connectedWorkspace());
	expectClean();
});

// Each case gives the record before, the settings, and the expected lock and time. A time of 0
// keeps the user's 60 but turns a missing one into the default 1800. The 300 replaces 60 only when
// the lock is forced, and a lock the user has switched on stays on though the workspace doesn't
// force it.
test.each([
	[{ autoLock: true }, { Force_Screen_Lock: false, Force_Screen_Lock_After: 0 }, [true, 1800]],
	[{ autoLockTime: 60 }, { Force_Screen_Lock: true, Force_Screen_Lock_After: 0 }, [true, 60]],
	[{ autoLockTime: 60 }, { Force_Screen_Lock: true, Force_Screen_Lock_After: 300 }, [true, 300]],
	[{ autoLockTime: 60 }, { Force_Screen_Lock: false, Force_Screen_Lock_After: 300 }, [false, 60]]
])("sets the workspace's record up: %j", async (before, settings, lock) => {
	await connect({ ...settings, Site_Name: 'Ours' });
	const server = await addServer(before);
	await getSettings();
	expect([server.autoLock, server.autoLockTime]).toEqual(lock);
	expect(server).toMatchObject({ name: 'Ours', iconURL: `${workspace.url}/assets/favicon.svg` });
});

test('settings that arrive after a switch to another workspace change nothing', async () => {
	await connect();
	// Not awaited: getSettings takes hold of the current workspace before its first pause, so the
	// switch below happens while it is fetching.
	const fetching = getSettings();
	database.setActiveDB('https://other.example');
	openWorkspace('https://other.example');
	await fetching;
	expect(Object.keys(stored())).toEqual([]);
	expect(await getDatabase('https://other.example').get('settings').query().fetchCount()).toBe(0);
});

test('a slow answer undoes nothing that a later one has told', async () => {
	await connect({ API_Embed: false });
	const release = workspace.traffic.holdNextAnswer('settings.public');
	const slow = getSettings();
	// The first request must have gone out before the second starts, or the wrong answer might be
	// held back.
	await waitFor(() => expect(workspace.traffic.named('settings.public')).toHaveLength(1));
	workspace.records.settings.change('API_Embed', true);
	await getSettings();
	release();
	// This is question 1, and question 2 has been answered already, so its answer is dropped.
	await slow;
	expect(stored().API_Embed).toBe(true);
});

test('a workspace that is being added brings the settings of its login alone', async () => {
	await connect({ Accounts_ShowFormLogin: false });
	pretendVersion(workspace, '1.0.0');
	store.dispatch(updateSettings('Site_Name', 'The one before'));
	await getLoginSettings({ server: workspace.url, serverVersion: '8.0.0' });
	expect(stored()).toMatchObject({ Accounts_ShowFormLogin: false, Site_Url: workspace.url });
	// The old name is gone because getLoginSettings clears the store before it adds what it
	// fetched.
	expect(stored().Site_Name).toBeUndefined();
});
