/*
 * Checks the calls about users, and the table of room types, against a workspace started for this
 * file with alice signed in. Some tests look at the answer, others at what the traffic has
 * recorded, because the form of a request depends on its arguments and on the version that the
 * workspace pretends to have.
 */
import EventEmitter from '@/lib/signals/EventEmitter';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { Sdk } from '@/server/service';
import { endSession, pretendVersion, signIn, startSession } from '@/server/testSession';
import type { Workspace } from '../../../workspace/startWorkspace';
import { isRoomType, roomTypeToApiType } from './roomTypes';
import { TWO_FACTOR } from './twoFactor';
import {
	type Avatar,
	getAvatarSuggestion,
	getUserInfo,
	getUsersRoles,
	sendConfirmationEmail,
	setAvatarFromService,
	setPassword,
	setUserStatus,
	usersAutoComplete
} from './users';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startSession();
	await signIn('alice');
});
afterEach(() => pretendVersion(workspace, workspace.records.version));
afterAll(() => endSession(workspace));

/**
 * Gives the whole record of the latest call, not just its parameters, since one test also needs
 * its `kind`.
 */
const sent = (name: string) => workspace.traffic.named(name).at(-1);

test('finds people', async () => {
	await expect(getUserInfo(workspace.records.people.named('bob')?._id ?? '', Sdk)).resolves.toMatchObject({
		user: { username: 'bob' }
	});
	const { items } = await usersAutoComplete({ term: 'o', exceptions: ['carol', 'nora', 'tomas'] }, Sdk);
	expect(items?.map(({ username }) => username)).toEqual(['alice', 'bob']);
});

// The three forms end in the same single field: the address comes from `data` when that is the
// text, otherwise from `url`.
test.each([
	['an address', { service: 'url', data: 'https://pictures.example/a.png' }, 'https://pictures.example/a.png'],
	['a suggestion', { service: 'git', data: {}, url: 'https://git.example/a.png' }, 'https://git.example/a.png'],
	['a remote upload', { service: 'upload', url: 'https://pictures.example/b.png' }, 'https://pictures.example/b.png']
])('sets %s as the avatar', async (_, avatar: Avatar, avatarUrl) => {
	// Whether the workspace accepts the picture doesn't matter here, so a failure is swallowed and
	// only the request is compared.
	await setAvatarFromService(avatar, connectedWorkspace()).catch(() => {});
	expect(sent('users.setAvatar')?.given).toEqual({ avatarUrl });
});

test('refuses an avatar of no known form, and uses the method of an old workspace', async () => {
	await expect(setAvatarFromService({ service: 'upload' }, connectedWorkspace())).rejects.toThrow(
		'Invalid avatar payload'
	);
	pretendVersion(workspace, '7.9.0');
	// With only `data` given, the two missing arguments are filled with '' and null, so the method
	// still gets three.
	await setAvatarFromService({ data: 'text' }, connectedWorkspace()).catch(() => {});
	expect(sent('setAvatarFromService')?.given).toEqual(['text', '', null]);
});

// Undefined and null differ: undefined leaves `expiresAt` out of the request, null is sent as it
// is.
test('a status keeps its end only when one is given', async () => {
	await setUserStatus('busy', 'x', undefined, Sdk);
	expect(sent('users.setStatus')?.given).toEqual({ status: 'busy', message: 'x' });
	await setUserStatus('busy', 'x', null, Sdk);
	expect(sent('users.setStatus')?.given).toEqual({ status: 'busy', message: 'x', expiresAt: null });
});

test('asks an old workspace by its methods', async () => {
	await expect(getUsersRoles(Sdk)).resolves.toContainEqual(expect.objectContaining({ username: 'alice' }));
	await expect(getAvatarSuggestion(Sdk)).resolves.toMatchObject({ 'bicycle-club': { contentType: 'image/jpeg' } });
	pretendVersion(workspace, '5.3.0');
	await expect(sendConfirmationEmail('alice@example.com', Sdk)).resolves.toEqual({ success: true });
	// A call that asks for a second factor waits until the prompt is answered. Nobody is there to
	// do so, and without this listener `allSettled` could wait for ever.
	EventEmitter.addEventListener(TWO_FACTOR, ({ cancel }) => cancel());
	// Each call may fail or be called off; what counts is that it went out as a method.
	await Promise.allSettled([getUsersRoles(Sdk), getAvatarSuggestion(Sdk), setPassword('a-new-password', Sdk)]);
	for (const method of ['getUserRoles', 'getAvatarSuggestion', 'setUserPassword'])
		expect(sent(method)?.kind).toBe('method');
});

test('the kinds of rooms', () => {
	// An unknown type gives undefined here, whereas `roomPath` throws for it.
	expect(['c', 'p', 'd', 'l', 'x', ''].map(roomTypeToApiType)).toEqual([
		'channels',
		'groups',
		'im',
		'channels',
		undefined,
		undefined
	]);
	// 'toString' is inherited by every plain object, so a test with `in` would let it through;
	// `Object.hasOwn` doesn't. 7 already fails for not being a string.
	expect([isRoomType('d'), isRoomType('toString'), isRoomType(7)]).toEqual([true, false, false]);
});
