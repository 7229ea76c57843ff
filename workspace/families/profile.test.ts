/*
 * Runs the calls by which people change their own profile, password, picture and account against a
 * running workspace. Each test starts a workspace of its own with bob signed in and closes it
 * afterwards, so a changed password or a deleted account doesn't reach the next test. Results are
 * checked from outside, over HTTP, by a realtime connection or by signing in again. The present
 * password is sent as a SHA-256 digest, the new one as plain text.
 */
import { sha256 } from '../records/passwords';
import { startWorkspace, type Workspace } from '../startWorkspace';
import { openRealtime, type SignedIn, signInAs } from '../testing/client';

let workspace: Workspace;
let bob: SignedIn;
beforeEach(async () => {
	workspace = await startWorkspace({ report: () => {} });
	bob = await signInAs(workspace, 'bob');
});
afterEach(() => workspace.close());

test('changes a name at once and shows it to everybody', async () => {
	const alice = await signInAs(workspace, 'alice');
	const watcher = await openRealtime(workspace, alice.token);
	// Has to come before the change, or the watcher could miss the event.
	await watcher.subscribe('stream-notify-logged', 'Users:NameChanged');
	const body = { data: { name: 'Robert' }, customFields: { team: 'blue' } };
	expect((await bob.ask('POST', 'users.updateOwnBasicInfo', body)).body.user).toMatchObject({
		name: 'Robert',
		customFields: { team: 'blue' }
	});
	await watcher.frame({ collection: 'stream-notify-logged', fields: { args: [{ name: 'Robert' }] } });
	watcher.close();
});

test('changes a password only for who knows the old one', async () => {
	const data = { newPassword: 'a-new-one' };
	// Sends the same new password each time; `more` adds fields to the data, and `headers` carry a
	// proof beside it.
	const change = (more = {}, headers = {}) =>
		bob.ask('POST', 'users.updateOwnBasicInfo', { data: { ...data, ...more } }, headers);
	// Without any proof, the refusal tells the client that a password will serve as the second
	// factor.
	expect(await change()).toMatchObject({
		status: 400,
		body: { errorType: 'totp-required', details: { method: 'password' } }
	});
	expect(await change({}, { 'x-2fa-code': sha256('wrong') })).toMatchObject({ body: { errorType: 'totp-invalid' } });
	// A wrong password in the body gives another error than a wrong one in the header.
	expect(await change({ currentPassword: sha256('wrong') })).toMatchObject({
		body: { errorType: 'error-invalid-password' }
	});
	expect(await change({}, { 'x-2fa-code': sha256('bob-demo') })).toMatchObject({ status: 200 });
	// Signing in shows that the new password really counts.
	await signInAs(workspace, 'bob', 'a-new-one');
});

test('shows an uploaded picture in place of the initials', async () => {
	const address = `${workspace.url}/avatar/bob?format=png&size=50`;
	expect((await fetch(address)).headers.get('Content-Type')).toBe('image/png');
	// A multipart body written by hand: lines end in CRLF, an empty line parts the headers from
	// the content, and '--cut' is the boundary from the Content-Type header with two dashes before
	// it.
	const body = [
		'--cut',
		'Content-Disposition: form-data; name="image"; filename="avatar.png"',
		'Content-Type: image/png',
		'',
		'picture',
		'--cut--',
		''
	].join('\r\n');
	const headers = {
		'X-User-Id': bob.userId,
		'X-Auth-Token': bob.token,
		'Content-Type': 'multipart/form-data; boundary=cut'
	};
	await fetch(`${workspace.url}/api/v1/users.setAvatar`, { method: 'POST', headers, body });
	// The same address now gives back the uploaded bytes.
	expect(await (await fetch(address)).text()).toBe('picture');
});

test('deletes an account after naming the rooms that lose their owner', async () => {
	const alice = await signInAs(workspace, 'alice');
	// Both calls differ only in the confirmation: the first is refused and lists the rooms, the
	// second deletes the account.
	const remove = (confirmRelinquish: boolean) =>
		alice.ask('POST', 'users.deleteOwnAccount', { password: sha256('alice-demo'), confirmRelinquish });
	expect(await remove(false)).toMatchObject({
		body: {
			errorType: 'user-last-owner',
			details: { shouldChangeOwner: ['general', 'launch-team', 'news'], shouldBeRemoved: [] }
		}
	});
	expect(await remove(true)).toMatchObject({ status: 200 });
	// The old token no longer works once its account is gone.
	expect(await alice.ask('GET', 'me')).toMatchObject({ status: 401 });
});
