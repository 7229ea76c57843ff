import { act, renderHook } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import database, { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { setUser } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { selectServerSuccess } from '@/store/actions/server';
import { addSettings } from '@/store/actions/settings';
import { rootReducer } from '@/store/rootReducer';
import { useVideoConfCall } from './useVideoConfCall';

const rooms: Record<string, object> = {
	direct: { t: 'd', uids: ['own', 'bob'] },
	notes: { t: 'd', uids: ['own'] },
	channel: { t: 'c' },
	group: { t: 'p' },
	team: { t: 'p', teamMain: true },
	customer: { t: 'l' },
	muted: { t: 'c', muted: ['alice'] },
	readOnly: { t: 'c', ro: true },
	owned: { t: 'c', ro: true, roles: ['owner'] },
	federated: { t: 'c', federated: true }
};

const store = createStore(rootReducer);
const wrapper = ({ children }: PropsWithChildren) => <Provider store={store}>{children}</Provider>;

beforeAll(async () => {
	database.setActiveDB('https://conferences.example');
	for (const [id, fields] of Object.entries(rooms)) {
		await storeRecords(activeDatabase().get('subscriptions'), { records: [fields], idOf: () => id });
	}
	store.dispatch(setUser({ id: 'own', username: 'alice', roles: ['user'] }));
});

/** "yes", "barred" for a button that can't be pressed, or "no" for none. */
async function rights(version: string, settings: object, callers = ['user']): Promise<Record<string, string>> {
	store.dispatch(selectServerSuccess({ server: 'https://conferences.example', version, name: '' }));
	store.dispatch(addSettings(settings as Record<string, unknown>));
	store.dispatch(setPermissions({ 'call-management': callers, 'post-readonly': ['owner'] }));
	const found: Record<string, string> = {};
	for (const rid of [...Object.keys(rooms), 'unknown']) {
		let drawings = 0;
		const { result, unmount } = renderHook(
			() => {
				drawings += 1;
				return useVideoConfCall(rid);
			},
			{ wrapper }
		);
		await act(() => new Promise(resolve => setTimeout(resolve, 20)));
		const { callEnabled, disabledTooltip } = result.current;
		if (callEnabled) found[rid] = disabledTooltip ? 'barred' : 'yes';
		expect(drawings).toBeLessThan(4);
		unmount();
	}
	return found;
}

test('each kind of room follows its own setting, and the rights of the user there', async () => {
	const all = { direct: 'yes', channel: 'yes', group: 'yes', team: 'yes', owned: 'yes' };
	const barred = { readOnly: 'barred', federated: 'barred' };
	expect(await rights('8.0.0', {})).toEqual({ ...all, ...barred });
	expect(await rights('8.0.0', {}, ['owner'])).toEqual({ owned: 'yes' });
	const off = {
		VideoConf_Enable_DMs: false,
		VideoConf_Enable_Channels: false,
		VideoConf_Enable_Groups: false,
		VideoConf_Enable_Teams: true,
		Omnichannel_call_provider: 'default-provider'
	};
	expect(await rights('8.0.0', off)).toEqual({ team: 'yes', customer: 'yes' });
});

test('workspaces before 5.0.0 have settings of their own', async () => {
	const settings = { Jitsi_Enabled: true, Jitsi_Enable_Channels: false, Jitsi_Enable_Teams: true };
	expect(await rights('4.8.0', settings)).toEqual({ direct: 'yes', notes: 'yes', team: 'yes' });
});
