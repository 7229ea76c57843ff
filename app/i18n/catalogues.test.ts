/*
 * Compares the message files of each language with the English ones, for the catalogues and the
 * later additions alike. `buildOf` reduces a text to four traits, `differencesOf` lists where a
 * translation's traits depart from the English, and the test demands exactly the departures that
 * `told` names for that language. Additions may have none.
 */
import additions from './additions/en.json';
import english from './catalogues/en.json';
import { LANGUAGES } from './languages';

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

test.each(LANGUAGES.map(({ value }) => value))(
	'in "%s" there are only texts that exist in English, built as those are; one that is missing is shown in English',
	code => {
		for (const [folder, models, expected] of [
			['catalogues', english, told[code] ?? []],
			['additions', additions, []]
		] as const) {
			// Reads the real file even where a mock is registered for it.
			const texts: Record<string, string> = jest.requireActual(`./${folder}/${code}.json`);
			// Extra keys fail here, while missing ones pass, since the app falls back to English
			// for them.
			expect(Object.keys(texts).filter(key => !Object.hasOwn(models, key))).toEqual([]);
			// Equality works both ways: an entry in `told` that no longer applies fails just like
			// a new difference. Both sides are sorted, so the order within `told` is free.
			expect(differencesOf(texts, models)).toEqual([...expected].sort());
		}
	}
);

function differencesOf(texts: Record<string, string>, models: Record<string, string>): string[] {
	const differences = Object.entries(models).flatMap(([key, model]) => {
		const text = texts[key];
		if (text === undefined) return [];
		const usual = buildOf(model);
		// Traits are compared by position, so `buildOf` must return them in a fixed order and
		// number. The message carries the translation's trait, not the English one: "3 line
		// breaks" is what the French text has.
		return buildOf(text).flatMap((trait, index) => (trait === usual[index] ? [] : [`${key}: ${trait}`]));
	});
	return differences.sort();
}

/**
 * For " Hi {{name}}\n*now*" this gives "{{name}}", "1 line breaks", "1 marks" and "\" …\"", the
 * last showing one blank in front and none behind.
 */
function buildOf(text: string): string[] {
	const [before = '', after = ''] = [text.match(/^ */)?.[0], text.match(/ *$/)?.[0]];
	// A set, sorted later, lets a translation reorder or repeat placeholders freely. Without a
	// match it is built from null and stays empty.
	const placeholders = new Set(text.match(/{{\w+}}/g));
	return [
		[...placeholders].sort().join(' ') || 'no placeholders',
		`${text.split('\n').length - 1 || 'no'} line breaks`,
		`${text.match(/\*[^*\n]+\*|`[^`]+`/g)?.length ?? 'no'} marks`,
		`"${before}…${after}"`
	];
}
