/*
 * Runs one message through translation, first on request and then automatically once a member has
 * asked for it. The steps build on each other in one workspace, which is closed after the test.
 */
import { startWorkspace, type Workspace } from '../startWorkspace';
import { signInAs } from '../testing/client';

let workspace: Workspace;
afterEach(() => workspace.close());

test('a message is translated on demand, and at once for members who want that', async () => {
	const [nl, en] = ['Bedankt!', 'Thanks!'];
	const messages = [{ _id: 'first', from: 'bob', text: nl }];
	workspace = await startWorkspace({
		report: () => {},
		rooms: [{ _id: 'R', name: 'tea', members: ['alice', 'bob'], messages }]
	});
	const alice = await signInAs(workspace, 'alice');
	const translate = (messageId: string, targetLanguage: string) =>
		alice.ask('POST', 'autotranslate.translateMessage', { messageId, targetLanguage });
	expect((await translate('first', 'en')).body).toMatchObject({ message: { msg: nl, translations: { en } } });
	// An unknown language is refused rather than answered with the untranslated text.
	expect((await translate('first', 'xx')).status).toBe(400);

	// Nobody has asked for automatic translation yet, so the same text arrives without any.
	expect(workspace.say('bob', 'R', nl).translations).toEqual({});
	const method = (name: string, ...params: unknown[]) =>
		alice.ask('POST', `method.call/${name}`, {
			message: JSON.stringify({ msg: 'method', id: '1', method: name, params })
		});
	await method('autoTranslate.saveSettings', 'R', 'autoTranslate', '1', { defaultLanguage: 'en' });
	// Alice's setting alone is enough for Bob's new message to carry the English text.
	expect(workspace.say('bob', 'R', nl).translations).toEqual({ en });

	// The request that worked above must now fail, which shows that the workspace setting is
	// looked at on each call.
	workspace.records.settings.change('AutoTranslate_Enabled', false);
	expect((await translate('first', 'en')).status).toBe(400);
});
