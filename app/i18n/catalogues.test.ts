import { createHash } from 'node:crypto';
import additions from './additions/en.json';
import english from './catalogues/en.json';
import { LANGUAGES } from './languages';

/** How many texts each catalogue holds, and a digest of their keys: the other texts are shown in English on purpose. */
const held: Record<string, string> = {
	en: '1088 1f9474f2',
	ar: '703 26e0415a',
	bn: '960 be5e65d1',
	cs: '1027 7b699780',
	de: '951 f9db8af0',
	es: '525 01fb7afe',
	fi: '923 b4fd8081',
	fr: '845 ec52092a',
	hi: '960 be5e65d1',
	hu: '963 c646ae65',
	it: '748 b143ea25',
	ja: '623 b7138e1a',
	nl: '845 ec52092a',
	no: '1009 1dea53b1',
	nn: '473 220c61b2',
	'pt-BR': '1042 0ff727f5',
	'pt-PT': '584 b9aa8823',
	ru: '902 f2640a7e',
	'sl-SI': '860 889afa53',
	sv: '921 a15d6597',
	ta: '960 be5e65d1',
	te: '1088 1f9474f2',
	tr: '731 b8b76854',
	'zh-CN': '691 f2b89101',
	'zh-TW': '720 f73d9cb9'
};

/** Where a text is built otherwise than the English one on purpose. */
const told: Record<string, string[]> = {
	ar: [
		'Status_text_limit_exceeded: no placeholders',
		'E2E_How_It_Works_info2: no marks',
		'IP: " …"',
		'Privacy_Policy: "…"'
	],
	bn: ['Privacy_Policy: "…"', 'Terms_of_Service: " …"'],
	cs: ['Terms_of_Service: "…"'],
	de: [
		'E2E_encryption_change_password_description: no line breaks',
		'E2E_encryption_reset_description: no line breaks',
		'E2E_encryption_reset_description: "… "',
		'E2E_How_It_Works_info2: 1 marks',
		'Status_text_limit_exceeded: no placeholders',
		'Terms_of_Service: " …"'
	],
	es: ['Invalid_server_version: no line breaks', 'Privacy_Policy: "…"', 'Read_Only: "… "', 'Terms_of_Service: "…"'],
	fi: ['Privacy_Policy: "…"', 'Terms_of_Service: "…"'],
	fr: ['Select_Team_Channels_To_Delete: 3 line breaks', 'Status_text_limit_exceeded: no placeholders'],
	hi: [
		'Move_Channel_Paragraph: no line breaks',
		'Playback_speed: no placeholders',
		'Privacy_Policy: "…"',
		'Select_Team_Channels_To_Delete: no line breaks',
		'Status_text_limit_exceeded: no placeholders'
	],
	hu: [
		'Cancel: " …"',
		'E2E_encryption_change_password_description: no line breaks',
		'Email_Notification_Mode_All: "… "',
		'Privacy_Policy: "…"',
		'Terms_of_Service: "…"',
		'The_user_will_be_removed_from_s: "… "',
		'Username_or_email: "… "',
		'Websocket_disabled: no line breaks'
	],
	ja: ['Continue_with: "… "', 'Search_by: "… "', 'Slash_Tableflip_Description: " …"'],
	no: ['Alert: 1 line breaks'],
	'pt-BR': ['E2E_encryption_change_password_description: no line breaks'],
	'sl-SI': ['E2E_encryption_change_password_description: 1 marks'],
	sv: ['Playback_speed: no placeholders', 'You_can_search_using_RegExp_eg: no marks'],
	'zh-CN': [
		'E2E_encryption_change_password_description: 2 line breaks',
		'E2E_encryption_reset_description: 1 marks',
		'E2E_How_It_Works_info2: no marks',
		'Status_text_limit_exceeded: no placeholders'
	],
	'zh-TW': ['E2E_encryption_change_password_description: 2 line breaks', 'E2E_encryption_reset_description: 1 marks']
};

const catalogues = LANGUAGES.map(({ value }) => {
	const texts: Record<string, string> = jest.requireActual(`./catalogues/${value}.json`);
	return [value, texts] as const;
});

test.each(catalogues)('the catalogue "%s" holds its texts, built as the English ones are', (code, texts) => {
	const keys = Object.keys(texts);
	expect(keys.filter(key => !Object.hasOwn(english, key))).toEqual([]);
	const digest = createHash('sha256').update(keys.sort().join('\n')).digest('hex');
	expect(`${keys.length} ${digest.slice(0, 8)}`).toBe(held[code]);
	expect(differencesOf(texts, english)).toEqual([...(told[code] ?? [])].sort());
});

test.each(catalogues)('what has come later than the catalogues is said in "%s", too', code => {
	const texts: Record<string, string> = jest.requireActual(`./additions/${code}.json`);
	expect(Object.keys(texts)).toEqual(Object.keys(additions));
	expect(differencesOf(texts, additions)).toEqual([]);
});

function differencesOf(texts: Record<string, string>, models: Record<string, string>): string[] {
	const differences = Object.entries(models).flatMap(([key, model]) => {
		const text = texts[key];
		if (text === undefined) return [];
		const usual = buildOf(model);
		return buildOf(text).flatMap((trait, index) => (trait === usual[index] ? [] : [`${key}: ${trait}`]));
	});
	return differences.sort();
}

function buildOf(text: string): string[] {
	const [before = '', after = ''] = [text.match(/^ */)?.[0], text.match(/ *$/)?.[0]];
	const placeholders = new Set(text.match(/{{\w+}}/g));
	return [
		[...placeholders].sort().join(' ') || 'no placeholders',
		`${text.split('\n').length - 1 || 'no'} line breaks`,
		`${text.match(/\*[^*\n]+\*|`[^`]+`/g)?.length ?? 'no'} marks`,
		`"${before}…${after}"`
	];
}
