/*
 * Checks the rights of a user named carol, whose workspace role is 'user'. hasPermission looks the
 * room up in a database, canAutoTranslate reads the store that is rebuilt before each test, and
 * isReadOnly and isBlocked judge plain objects passed to them.
 */
import { legacy_createStore as createStore } from 'redux';
import database, { activeDatabase } from '@/database/manager';
import log from '@/lib/log';
import { loginSuccess } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { addSettings } from '@/store/actions/settings';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { canAutoTranslate, hasPermission, isBlocked, isReadOnly } from './roomRights';

jest.mock('@/lib/log');

beforeEach(() => {
	initStore(createStore(rootReducer));
	store.dispatch(loginSuccess({ id: 'carolId', token: 'secret', username: 'carol', roles: ['user'] }));
	store.dispatch(setPermissions({ 'post-readonly': ['owner'], 'auto-translate': ['user'] }));
});

const user = { roles: ['user'] };

test('nothing is permitted in a room that can’t be read', async () => {
	// The role 'user' would be enough by itself, but the lookup fails on the null database, and
	// the error is logged and answered with a refusal.
	expect(await hasPermission([['user']], 'mine', { user, database: null as never })).toEqual([false]);
	expect(log).toHaveBeenCalledTimes(1);
});

test('permissions come from the roles in the workspace and from those in the room', async () => {
	database.setActiveDB('https://chat.example.org');
	const workspace = { user, database: activeDatabase() };
	await workspace.database.write(() =>
		workspace.database.get('subscriptions').create(subscription => {
			subscription._raw.id = 'mine';
			subscription.roles = ['owner'];
		})
	);
	// The first list is met by the workspace role, the second by the room role 'owner'; an
	// undefined list has no holders and permits nobody.
	const asked = [['user', 'admin'], ['owner'], undefined];
	expect(await hasPermission(asked, 'mine', workspace)).toEqual([true, true, false]);
	// Without a stored room even the workspace role counts for nothing, so the first answer turns
	// false.
	expect(await hasPermission(asked, 'unknown', workspace)).toEqual([false, false, false]);
});

test.each([
	[{}, false],
	[{ archived: true, ro: true, unmuted: ['carol'] }, true],
	[{ muted: ['carol'] }, true],
	[{ ro: true, muted: ['bob'] }, true],
	[{ ro: true, unmuted: ['carol'] }, false],
	[{ ro: true, roles: ['member'] }, true],
	[{ ro: true, roles: ['owner'] }, false]
])('the room %j takes no messages of the user: %p', (room, readOnly) => {
	// Archived or muted decides first, so being unmuted doesn't help in an archived room. After
	// that a room that isn't read-only, or an unmuted user, is free to write, and the poster roles
	// are looked at last.
	expect(isReadOnly(room, { username: 'carol', roles: ['user'] }, ['owner'])).toBe(readOnly);
});

test('blocked, translated', () => {
	expect([isBlocked({ t: 'd', blocker: true }), isBlocked({ t: 'c', blocked: true }), isBlocked(null)]).toEqual([
		true,
		false,
		false
	]);
	// The permission is granted from the start, so the setting alone makes the difference here.
	expect(canAutoTranslate()).toBe(false);
	store.dispatch(addSettings({ AutoTranslate_Enabled: true }));
	expect(canAutoTranslate()).toBe(true);
});
