/*
 * Folds lists of actions through the whole root reducer and compares what one slice of the state
 * then holds with a table of expectations. `run` makes the states, `initial` is the start, and
 * `slice` turns each row into a test that names only what differs from that start. The last three
 * tests go across slices: when the state object must stay the same one, what leaving a workspace
 * resets, and how maps treat unusual keys. No store is involved and each row begins from the start
 * again, so rows don't depend on their order.
 */
import { clearActiveUsers, setActiveUsers } from './actions/activeUsers';
import { appInit, appReady, appStart, setNetInfoState, setNotificationPresenceCap } from './actions/app';
import { background, foreground } from './actions/appState';
import { connectRequest, connectSuccess, disconnect } from './actions/connect';
import { createChannelFailure, createChannelRequest, createChannelSuccess } from './actions/createChannel';
import { createDiscussionFailure, createDiscussionSuccess } from './actions/createDiscussion';
import { setCustomEmojis } from './actions/customEmojis';
import {
	encryptionDecodeKey,
	encryptionDecodeKeyFailure,
	encryptionSet,
	encryptionSetBanner,
	encryptionStop
} from './actions/encryption';
import { clearInAppFeedback, removeInAppFeedback, setInAppFeedback } from './actions/inAppFeedback';
import * as inquiry from './actions/inquiry';
import * as invite from './actions/inviteLinks';
import * as login from './actions/login';
import { setPermissions, updatePermission } from './actions/permissions';
import { removeRoles, setRoles, updateRoles } from './actions/roles';
import * as room from './actions/room';
import { roomsFailure, roomsRefresh, roomsRequest, roomsSuccess } from './actions/rooms';
import * as selected from './actions/selectedUsers';
import * as server from './actions/server';
import { addSettings, clearSettings, updateSettings } from './actions/settings';
import { shareSetParams } from './actions/share';
import { setAllPreferences, setPreference } from './actions/sortPreferences';
import { setSupportedVersions } from './actions/supportedVersions';
import { initTroubleshootingNotification, setTroubleshootingNotification } from './actions/troubleshootingNotification';
import { setUsersRoles } from './actions/usersRoles';
import { addUserTyping, clearUserTyping, removeUserTyping } from './actions/usersTyping';
import * as videoConf from './actions/videoConf';
import type { AppAction } from './appAction';
import { DisplayMode, ERoomType, RootEnum, SortBy } from './enums';
import { type RootState, rootReducer } from './rootReducer';

/**
 * Without `from`, the undefined state makes the reducers supply their starting values, and
 * `encryptionStop()` is merely the action that this first call needs. `reduce` also passes an
 * index and the array, which `rootReducer` ignores because it takes two parameters.
 */
const run = (actions: AppAction[], from?: RootState) =>
	actions.reduce<RootState>(rootReducer, from ?? rootReducer(undefined, encryptionStop()));
/**
 * An empty list returns the seed itself. The tables measure against this one object, so nothing
 * here may change it in place.
 */
const initial = run([]);

/** What a slice holds after some actions: the whole of it, or only the fields that changed from the start. */
type Case<Slice> = [title: string, actions: AppAction[], expected: Partial<Slice>];

/**
 * `Name` ties the rows to the slice's own type, so a misspelt field in an expectation is a type
 * error.
 */
function slice<Name extends keyof RootState>(name: Name, cases: Case<RootState[Name]>[]) {
	describe(name, () => {
		test.each(cases)('%s', (_title, actions, expected) => {
			const start: object = initial[name];
			// The spread is shallow: a nested record such as `user` has to be given in full, and
			// `{}` means that the slice is back at its start. Spreading a list would make an
			// object with the keys 0, 1 and so on, so lists are expected whole. `toEqual` takes a
			// field that is undefined for a missing one, but fails on any other extra field.
			expect(run(actions)[name]).toEqual(Array.isArray(start) ? expected : { ...start, ...expected });
		});
	});
}

const ann = { id: 'u1', token: 't1', username: 'ann' };
const failure = { status: 401, data: { error: 'unauthorized' } };

slice('settings', [
	[
		'adding keeps what is there',
		[addSettings({ uniqueID: 'a', CDN_PREFIX: 'b' }), addSettings({ CDN_PREFIX: 'c' })],
		{ uniqueID: 'a', CDN_PREFIX: 'c' }
	],
	['one setting changes', [addSettings({ uniqueID: 'a' }), updateSettings('uniqueID', 'b')], { uniqueID: 'b' }],
	['clearing', [addSettings({ a: 1 }), clearSettings()], {}]
]);

// Rows often begin with an action whose traces the next one must remove. After `loginFailure` and
// `loginRequest` only `isFetching` may differ, so `failure` and `error` have to be back at their
// starting values. A preference is merged two levels down: `{ x: 1 }` gains `convertAsciiEmoji`
// while `profile` stays, and where there are no settings yet both records are created.
slice('login', [
	['a request clears the last failure', [login.loginFailure(failure), login.loginRequest(ann)], { isFetching: true }],
	['success replaces the user', [login.setUser({ bio: 'x' }), login.loginSuccess(ann)], loggedIn(ann)],
	['a failure', [login.loginRequest(ann), login.loginFailure(failure)], { failure: true, error: failure }],
	['a cancelled login leaves no reason', [login.loginFailure(undefined)], { failure: true, error: {} }],
	['user fields are merged', [login.loginSuccess(ann), login.setUser({ bio: 'x' })], loggedIn({ ...ann, bio: 'x' })],
	['clearing the user asks for the screen lock', [login.clearUser()], { isLocalAuthenticated: false }],
	['and forgets a refused login', [login.loginFailure(failure), login.clearUser()], { isLocalAuthenticated: false }],
	['deleting the account does too', [login.deleteAccount()], { isLocalAuthenticated: false }],
	['logout starts afresh', [login.loginSuccess(ann), login.clearUser(), login.logout()], {}],
	['so does the app', [login.loginSuccess(ann), appInit()], {}],
	[
		'services',
		[login.setLoginServices({ github: { name: 'github', authType: 'oauth' } })],
		{ services: { github: { name: 'github', authType: 'oauth' } } }
	],
	[
		'a preference joins the others',
		[
			login.setUser({ settings: { profile: { a: 1 }, preferences: { x: 1 } } }),
			login.setPreference({ convertAsciiEmoji: true })
		],
		{ user: { settings: { profile: { a: 1 }, preferences: { x: 1, convertAsciiEmoji: true } } } }
	],
	[
		'a preference set before the settings have come is kept',
		[login.setPreference({ convertAsciiEmoji: true })],
		{ user: { settings: { profile: {}, preferences: { convertAsciiEmoji: true } } } }
	]
]);

/**
 * Has to be a function declaration: the login table above calls it while the module is still
 * loading, before a `const` in this place would have its value.
 */
function loggedIn(user: RootState['login']['user']) {
	return { isAuthenticated: true, user };
}

// Each row first goes into another state, so that a flag left over from it would show.
// `connectRequest` after `connectSuccess`, for instance, must take `connected` back.
slice('meteor', [
	['connecting', [connectSuccess(), connectRequest()], { connecting: true }],
	['connected', [connectRequest(), connectSuccess()], { connected: true }],
	['disconnected', [connectSuccess(), disconnect()], {}]
]);

const selecting = server.selectServerRequest('https://a', '7.0.0', true, true);
const selection = { server: 'https://a', version: '7.0.0' };

// The four ways in which a selection ends differ in what they keep. Success and cancelling leave
// the address and version with `connected` set, failure leaves them without it, and clearing drops
// them. All four must put `loading` to false.
slice('server', [
	['a failed address', [server.serverFailure('No')], { failure: true, failureMessage: 'No' }],
	['the next try clears it', [server.serverFailure('No'), server.serverRequest('b')], { connecting: true }],
	['selecting', [selecting], { ...selection, connecting: true, changingServer: true }],
	[
		'selected',
		[selecting, server.selectServerSuccess({ ...selection, name: 'A' })],
		{ ...selection, name: 'A', connected: true, loading: false }
	],
	['not selected', [selecting, server.selectServerFailure()], { ...selection, loading: false }],
	[
		'cancelled: still connected',
		[selecting, server.selectServerCancel()],
		{ ...selection, connected: true, loading: false }
	],
	['cleared: nothing is loading', [selecting, server.selectServerClear()], { loading: false }],
	['adding another', [server.serverInitAdd('https://a')], { previousServer: 'https://a' }],
	['added', [server.serverInitAdd('https://a'), server.serverFinishAdd()], {}]
]);

// The second `appStart` carries no text, and the first one's 'x' must not survive it, as it would
// if the fields were simply merged.
slice('app', [
	['background', [background()], { foreground: false, background: true }],
	['and back', [background(), foreground()], {}],
	[
		'a start with a text',
		[appStart({ root: RootEnum.ROOT_LOADING, text: 'x' })],
		{ root: RootEnum.ROOT_LOADING, text: 'x' }
	],
	[
		'the next start clears the text',
		[appStart({ root: RootEnum.ROOT_LOADING, text: 'x' }), appStart({ root: RootEnum.ROOT_INSIDE })],
		{ root: RootEnum.ROOT_INSIDE }
	],
	['ready', [appReady()], { ready: true }],
	['starting again', [appReady(), appInit()], {}],
	[
		'network and presence cap',
		[setNetInfoState('wifi'), setNotificationPresenceCap(true)],
		{ netInfoState: 'wifi', notificationPresenceCap: true }
	]
]);

slice('sortPreferences', [
	[
		'only the named fields change',
		[setAllPreferences({ sortBy: SortBy.Alphabetical }), setPreference({ displayMode: DisplayMode.Condensed })],
		{ sortBy: SortBy.Alphabetical, displayMode: DisplayMode.Condensed }
	]
]);

slice('share', [['parameters', [shareSetParams({ text: 'x' })], { params: { text: 'x' }, round: 1 }]]);

const cat = { name: 'cat', extension: 'png' };
// `dog` must be gone after the second action, as the new map isn't merged into the old one. Two
// keys may hold the same emoji.
slice('customEmojis', [
	['the map is replaced', [setCustomEmojis({ dog: cat }), setCustomEmojis({ cat, kitty: cat })], { cat, kitty: cat }]
]);

// The second action names only `a`. Its record loses `statusText`, because records aren't merged,
// while `b` isn't touched.
slice('activeUsers', [
	[
		'others stay, a record is replaced whole',
		[
			setActiveUsers({ a: { status: 'online', statusText: 'x' }, b: { status: 'away' } }),
			setActiveUsers({ a: { status: 'busy' } })
		],
		{ a: { status: 'busy' }, b: { status: 'away' } }
	],
	['cleared', [setActiveUsers({ a: { status: 'online' } }), clearActiveUsers()], {}]
]);

// `enabled` isn't named for the wrong password, so the failure must also take back what
// `encryptionSet(true)` did.
slice('encryption', [
	['set', [encryptionSet(true, 'B')], { enabled: true, banner: 'B' }],
	['the banner goes', [encryptionSet(true, 'B'), encryptionSetBanner()], { enabled: true }],
	['a wrong password', [encryptionSet(true), encryptionDecodeKeyFailure()], { failure: true }],
	['the next password', [encryptionDecodeKeyFailure(), encryptionDecodeKey('x')], {}]
]);

slice('permissions', [
	[
		'replaced, then one changed',
		[setPermissions({ 'create-c': [] }), setPermissions({ 'create-d': [] }), updatePermission('create-d', ['r'])],
		{ 'create-d': ['r'] }
	]
]);

// The empty description of `b` is replaced by the id, which gives `b: 'b'`.
slice('roles', [
	['a role without a description has its id', [setRoles({ a: 'A' }), updateRoles('b', '')], { a: 'A', b: 'b' }],
	['removed', [setRoles({ a: 'A', b: 'B' }), removeRoles('a')], { b: 'B' }]
]);

slice('usersRoles', [
	['replaced', [setUsersRoles([{ username: 'ann', roles: ['owner'] }])], [{ username: 'ann', roles: ['owner'] }]]
]);

slice('supportedVersions', [
	[
		'the fields that are missing go',
		[setSupportedVersions({ status: 'warn', expiration: '2030' }), setSupportedVersions({ status: 'expired' })],
		{ status: 'expired' }
	]
]);

const anyRoom = { rid: 'r', t: 'c' };
const loader = { loaderId: 'l' };
const request = room.roomHistoryRequest({ ...anyRoom, ...loader });

// Closing names its room, so that a close arriving after another room was opened ('old' while 'r'
// is subscribed) changes nothing. Loaders are a list in which `roomHistoryRequest` doesn't look
// for duplicates: two requests give `['l', 'l']`, and one `roomHistoryFinished` removes both.
// `roomHistoryUiLoaderPush` does look, and adds no second 'l'.
slice('room', [
	['opened', [room.subscribeRoom('r')], { subscribedRoom: 'r' }],
	['closed', [room.subscribeRoom('r'), room.unsubscribeRoom('r')], {}],
	['a late close of another room', [room.subscribeRoom('r'), room.unsubscribeRoom('old')], { subscribedRoom: 'r' }],
	['left', [room.leaveRoom(ERoomType.c, anyRoom)], { rid: 'r', isDeleting: true }],
	['deleted', [room.deleteRoom(ERoomType.c, anyRoom), room.removedRoom()], { rid: 'r' }],
	['forwarded', [room.forwardRoom('r', { roomId: 'r' })], { rid: 'r', isDeleting: true }],
	['a request twice is listed twice', [request, request], { historyLoaders: ['l', 'l'] }],
	['and finished at once', [request, request, room.roomHistoryFinished(loader)], {}],
	['a row that is loading already', [request, room.roomHistoryUiLoaderPush(loader)], { historyLoaders: ['l'] }],
	['a row that stops loading', [room.roomHistoryUiLoaderPush(loader), room.roomHistoryUiLoaderPop(loader)], {}]
]);

// `errorMessage` holds the whole failure record, not a text taken from it.
slice('rooms', [
	['a sync', [roomsFailure(failure), roomsRequest()], { isFetching: true }],
	['a full one', [roomsRefresh()], { isFetching: true, refreshing: true }],
	['done', [roomsRefresh(), roomsSuccess()], {}],
	['failed', [roomsRefresh(), roomsFailure(failure)], { failure: true, errorMessage: failure }]
]);

const bob = { _id: 'b', name: 'bob' };
// `addUser` doesn't check whether the user is there already, so `removeUser` has to take out every
// match and not just the first.
slice('selectedUsers', [
	['a user may be listed twice', [selected.addUser(bob), selected.addUser(bob)], { users: [bob, bob] }],
	['and goes at once', [selected.addUser(bob), selected.addUser(bob), selected.removeUser(bob)], {}],
	['reset', [selected.addUser(bob), selected.setLoading(true), selected.reset()], {}]
]);

const created = { rid: 'r' };
// The last row makes sure that a failed discussion doesn't show up as a failed channel, though
// both slices keep results of the same shape.
slice('createChannel', [
	['asked', [createChannelFailure(failure, false), createChannelRequest({ group: true })], { isFetching: true }],
	['created', [createChannelRequest({ group: true }), createChannelSuccess(created)], { result: created }],
	['refused', [createChannelFailure(failure, false)], { failure: true, error: failure }],
	['a discussion is another matter', [createDiscussionFailure(failure)], {}]
]);
slice('createDiscussion', [['created', [createDiscussionSuccess(created)], { result: created }]]);

const invitation = { rid: 'r', url: 'u', expires: '', maxUses: 5, uses: 1 };
// Token, parameters and invite are written by separate actions, and none may wipe what the others
// wrote before it.
slice('inviteLinks', [
	[
		'a link',
		[
			invite.inviteLinksSetToken('t', 'https://a'),
			invite.inviteLinksSetParams({ days: 7 }),
			invite.inviteLinksSetInvite(invitation)
		],
		{ token: 't', server: 'https://a', days: 7, invite: invitation }
	],
	[
		'success resets all of it',
		[
			invite.inviteLinksSetParams({ days: 7, maxUses: 5 }),
			invite.inviteLinksSetInvite(invitation),
			invite.inviteLinksSuccess()
		],
		{}
	]
]);

const [first, second] = [
	{ _id: '1', rid: 'r1' },
	{ _id: '2', rid: 'r2' }
];
/**
 * Same `_id` as `first`, so an update finds that entry in the queue.
 */
const renamed = { ...first, name: 'x' };
// An update replaces an entry where it stands and never adds one: with only `second` queued,
// `renamed` is dropped. A failure leaves `enabled` as it was.
slice('inquiry', [
	['the queue', [inquiry.inquirySuccess([first]), inquiry.inquiryQueueAdd(second)], { queued: [first, second] }],
	[
		'a change keeps its place',
		[inquiry.inquirySuccess([first, second]), inquiry.inquiryQueueUpdate(renamed)],
		{ queued: [renamed, second] }
	],
	[
		'one that is not queued',
		[inquiry.inquirySuccess([second]), inquiry.inquiryQueueUpdate(renamed)],
		{ queued: [second] }
	],
	['taken', [inquiry.inquirySuccess([first, second]), inquiry.inquiryQueueRemove('1')], { queued: [second] }],
	['failed', [inquiry.inquirySetEnabled(true), inquiry.inquiryFailure(failure)], { enabled: true, error: failure }],
	['reset', [inquiry.inquirySetEnabled(true), inquiry.inquirySuccess([first]), inquiry.inquiryReset()], {}]
]);

const call = (callId: string, action: 'call' | 'accepted' = 'call') => ({ callId, action, rid: 'r', uid: 'u' });
// Setting call 1 again removes its old entry and appends the new one, so 1, 2, 1 becomes 2, 1 with
// the later action. `map` also hands the index to `setVideoConfCall`, which matters if that ever
// takes a second parameter.
slice('videoConf', [
	[
		'a known call moves to the end',
		[call('1'), call('2'), call('1', 'accepted')].map(videoConf.setVideoConfCall),
		{ calls: [call('2'), call('1', 'accepted')] }
	],
	['removed', [videoConf.setVideoConfCall(call('1')), videoConf.removeVideoConfCall({ callId: '1' })], {}],
	['calling', [videoConf.setCalling(true)], { calling: true }]
]);

// A repeated name keeps its first place: ann, bob, ann gives ann, bob.
slice('usersTyping', [
	['each name once', [addUserTyping('ann'), addUserTyping('bob'), addUserTyping('ann')], ['ann', 'bob']],
	['stopped', [addUserTyping('ann'), addUserTyping('bob'), removeUserTyping('ann')], ['bob']],
	['left the room', [addUserTyping('ann'), clearUserTyping()], []]
]);

slice('troubleshootingNotification', [
	['merged', [setTroubleshootingNotification({ pushGatewayEnabled: true })], { pushGatewayEnabled: true }]
]);

slice('inAppFeedback', [
	['each id under itself', [setInAppFeedback('a'), setInAppFeedback('b'), removeInAppFeedback('a')], { b: 'b' }],
	['cleared', [setInAppFeedback('a'), clearInAppFeedback()], {}]
]);

// `combineReducers` returns the very same state object only if each reducer returned the slice it
// was given. A reducer that copies needlessly would make subscribers see a change where there is
// none.
test('nothing that holds already makes a new state', () => {
	// Ann is typing and the connection is up, so that two of the actions below repeat what holds.
	// The removals name things that aren't there.
	const state = run([addUserTyping('ann'), connectSuccess(), setActiveUsers({ a: { status: 'online' } })]);
	const idle = [
		initTroubleshootingNotification(),
		invite.inviteLinksRequest('t'),
		server.serverSuccess(),
		addUserTyping('ann'),
		removeUserTyping('bob'),
		connectSuccess(),
		removeRoles('none'),
		room.unsubscribeRoom('r')
	];
	// Each action starts from the same `state`. Its type is part of the comparison only so that a
	// failure tells which action made a new state.
	for (const action of idle) expect([action.type, run([action], state) === state]).toEqual([action.type, true]);
});

test('what belongs to a workspace stays behind when the user leaves it', () => {
	const ofApp = [setPreference({ showUnread: true })];
	// One action for each slice in `ofWorkspace` of the root reducer. A slice added there is
	// covered only once it has an action here.
	const ofWorkspace = [
		setCustomEmojis({ cat: { name: 'cat', extension: 'png' } }),
		setActiveUsers({ a: { status: 'online' } }),
		inquiry.inquirySetEnabled(true),
		setPermissions({ 'create-c': ['r'] }),
		setRoles({ a: 'A' }),
		setUsersRoles([{ username: 'ann', roles: ['owner'] }])
	];
	// Compares the complete state, so the preference must survive and `leaveServer` may leave no
	// trace in other slices either.
	expect(run([...ofApp, ...ofWorkspace, server.leaveServer()])).toEqual(run(ofApp));
});

// On a plain object, assigning to `__proto__` sets the prototype instead of adding an entry, and
// reading `constructor` finds an inherited function.
test.each(['__proto__', 'constructor'])('a map takes the key %s like any other', key => {
	expect(initial.activeUsers[key]).toBeUndefined();
	// `JSON.parse` makes `__proto__` an ordinary property of the record, which the same text
	// written as an object literal would not.
	const state = run([
		updateSettings(key, 'value'),
		setActiveUsers(JSON.parse(`{"${key}":{"status":"online"}}`)),
		setInAppFeedback(key),
		updateRoles(key),
		removeRoles(key)
	]);
	// `Object.entries` lists own properties only, so an inherited value can't satisfy this.
	expect(Object.entries(state.settings)).toContainEqual([key, 'value']);
	expect(state.activeUsers[key]).toEqual({ status: 'online' });
	expect(Object.keys(state.inAppFeedback)).toEqual([key]);
	expect(state.roles[key]).toBeUndefined();
});
