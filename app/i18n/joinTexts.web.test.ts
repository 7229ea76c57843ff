/*
 * Checks how joinTexts puts pieces together in several languages, and what withinSentence and
 * endSentence do to a single text. The language in use is state of the i18n module and outlives a
 * test, so the cases set it themselves before they look at any text.
 */
import i18n, { languageReady, setLanguage } from './index';
import { endSentence, joinTexts, withinSentence } from './joinTexts';

test.each([
	['en', 'and', ['alice', '', 'bob', 'carol'], 'alice, bob and carol'],
	['en', 'words', ['Uploading', undefined], 'Uploading'],
	['en', 'value', ['Continue with: ', 'Google'], 'Continue with: Google'],
	['en', 'sentences', ['Really?', 'Only members can read it', 0], 'Really? Only members can read it. 0'],
	['fr', 'value', ['Fuseau horaire', 'UTC'], 'Fuseau horaire\u00a0: UTC'],
	['ar', 'list', ['سلمى', 'ليلى'], 'سلمى، ليلى'],
	['zh-CN', 'list', ['小明', '小红'], '小明、小红'],
	['zh-CN', 'details', ['设置', '已选择'], '设置，已选择'],
	['ja', 'words', ['送信中', 'notes.pdf'], '送信中 notes.pdf'],
	['ja', 'words', ['送信中', 'メモ'], '送信中メモ'],
	['ja', 'words', [6, '人'], '6人'],
	['ja', 'value', ['あなた', 'はい'], 'あなた: はい']
] as const)('in "%s", %s are joined as people write it', async (language, joint, pieces, expected) => {
	setLanguage(language);
	// On the web a catalogue other than the English one arrives through a promise, so joining
	// before this could still use the previous language.
	await languageReady();
	expect(joinTexts(joint, ...pieces)).toBe(expected);
});

test('German keeps the capitals of its nouns within a sentence', async () => {
	setLanguage('en');
	expect([withinSentence('Channel'), endSentence('Wrong.'), endSentence('Right')]).toEqual([
		'channel',
		'Wrong.',
		'Right.'
	]);
	// The locale is compared together with the text, so a switch that didn't happen can't pass for
	// a kept capital.
	setLanguage('de');
	await languageReady();
	expect([i18n.locale, withinSentence('Kanal')]).toEqual(['de', 'Kanal']);
});
