/*
 * Drives registration, address confirmation, password reset and custom fields over HTTP against a
 * running workspace. Calls go through the client helpers, pages are fetched as a browser would,
 * and the tests reach into workspace.records to switch settings and read the letters sent. Every
 * test gets its own workspace, so settings and accounts from one do not reach the next. Within a
 * test the order of steps matters, as later ones build on accounts and links made before.
 */
import { startWorkspace, type Workspace } from '../startWorkspace';
import { asker, signInAs } from '../testing/client';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startWorkspace({ report: () => {} });
});
afterEach(() => workspace.close());

/**
 * The markup in the name is there for the mailbox page, which must show it escaped.
 */
const dan = { name: 'Dan <b>', email: 'dan@example.com', pass: 'dan-demo', username: 'dan' };
const register = (changes = {}) => asker(workspace)('POST', 'users.register', { ...dan, ...changes });

/** The pages as a browser gets them. */
async function open(url: string, form?: Record<string, string>): Promise<string> {
	// Without a form the body stays undefined, as fetch refuses a GET request that has one.
	const body = form && new FormData();
	for (const [name, value] of Object.entries(form ?? {})) body?.append(name, value);
	return (await fetch(url, { method: form ? 'POST' : 'GET', body })).text();
}

/**
 * Looks up the newest letter at the time of the call, so it must be asked after the step that
 * sends one.
 */
const lastLink = () => workspace.records.letters.sent.at(-1)?.link?.url ?? '';

test('registers people, with a name that is free and a password that the rules allow', async () => {
	expect((await register({ username: 'bob' })).body.error).toBe('Username is already in use');
	workspace.records.settings.change('Accounts_Password_Policy_Enabled', true);
	expect(await register({ pass: 'short' })).toMatchObject({ body: { errorType: 'error-password-policy-not-met' } });
	// The call is refused, yet the account exists without a user name. The steps below sign in to
	// it by address and give it one.
	expect(await register({ username: 'dan the man' })).toMatchObject({ body: { errorType: 'username-invalid' } });
	const { ask } = await signInAs(workspace, dan.email, dan.pass);
	// Made from the name "Dan <b>".
	expect((await ask('GET', 'users.getUsernameSuggestion')).body.result).toBe('dan.b');
	await ask('POST', 'users.updateOwnBasicInfo', { data: { username: 'dan', name: 'Dan' } });
	expect((await ask('GET', 'me')).body.username).toBe('dan');
});

test('an address is confirmed by the link in the mailbox', async () => {
	workspace.records.settings.change('Accounts_EmailVerification', true);
	await register();
	const login = { user: 'dan', password: dan.pass };
	// The right password is not enough while the address is unconfirmed.
	expect(await asker(workspace)('POST', 'login', login)).toMatchObject({ body: { error: 'error-invalid-email' } });
	const mailbox = await open(`${workspace.url}/mailbox`);
	expect(mailbox).toContain('Dan &#60;b&#62;');
	expect(mailbox).toContain(lastLink());
	expect(await open(lastLink())).toContain('confirmed');
	await signInAs(workspace, 'dan');
});

test('a forgotten password is replaced once, and signs everybody out who knew it', async () => {
	const bob = await signInAs(workspace, 'bob');
	await asker(workspace)('POST', 'users.forgotPassword', { email: 'nobody@example.com' });
	// The call for an unknown address raises no error, so the empty list of letters is what shows
	// the difference.
	expect(workspace.records.letters.sent).toEqual([]);
	await asker(workspace)('POST', 'users.forgotPassword', { email: 'bob@example.com' });
	const choose = (password: string, confirmation: string) => open(lastLink(), { password, confirmation });
	// Two different entries do not use up the link: the next line succeeds with the same one.
	expect(await choose('new', 'other')).toContain('differ');
	expect(await choose('bob-new', 'bob-new')).toContain('You have a new password');
	expect(await choose('again', 'again')).toContain('no longer works');
	// Bob's session from before the reset has to be dead.
	expect(await bob.ask('GET', 'me')).toMatchObject({ status: 401 });
	await signInAs(workspace, 'bob', 'bob-new');
});

test("fields of the workspace's own hold only what it allows", async () => {
	const definitions = { Desk: { required: true, minLength: 2 }, Team: { type: 'select', options: ['Light', 'Dark'] } };
	workspace.records.settings.change('Accounts_CustomFields', JSON.stringify(definitions));
	const { ask } = await signInAs(workspace, 'bob');
	const save = async (customFields: object) =>
		(await ask('POST', 'users.updateOwnBasicInfo', { data: {}, customFields })).status;
	// Fails because the required Desk is missing, though Team is valid. The next call has Desk but
	// a Team outside the options.
	expect(await save({ Team: 'Light' })).toBe(400);
	expect(await save({ Desk: '12', Team: 'Blue' })).toBe(400);
	expect(await save({ Desk: '12', Team: 'Dark' })).toBe(200);
});
