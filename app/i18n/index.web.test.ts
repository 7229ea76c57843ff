/*
 * Runs the i18n module as a browser would, with `launch` loading a fresh copy for each simulated
 * start. The device language and the stored layout direction go in before the load, because the
 * module reads both while it is evaluated. The tests then switch languages through `speak` or
 * `setLanguage` and check the current locale, the texts, the dates and the direction kept for the
 * next start.
 */
import type * as DateLibModule from './dateLib';
import type * as I18nModule from './index';

// A German catalogue with a single key makes the fallback to English predictable: whatever else is
// asked for is missing.
jest.mock('./catalogues/de.json', () => ({ Add_Server: 'Workspace hinzufügen' }));

/** The module as a launch of the app would load it, up to the first screen. */
async function launch(deviceLanguage: string, keptDirection = 'ltr') {
	jest.spyOn(navigator, 'languages', 'get').mockReturnValue([deviceLanguage]);
	window.localStorage.setItem('layoutDirection', keptDirection);
	// Clears the loaded catalogues, pending fetches and chosen language of the launch before.
	jest.resetModules();
	const launched: typeof I18nModule = require('./index');
	// Required after the reset as well, so that this is the same date library whose locale the
	// launched module sets.
	const dates: typeof DateLibModule = require('./dateLib');
	await launched.languageReady();
	// Without a code nothing is switched, and the wait is for the language chosen last.
	const speak = (code?: string) => {
		launched.setLanguage(code);
		return launched.languageReady();
	};
	return { ...launched, ...dates, speak, i18n: launched.default };
}

const nextDirection = () => window.localStorage.getItem('layoutDirection');

// Codes match as a whole, regardless of case: "pt" is no row of its own and falls to English,
// whereas an empty or absent code leaves German in place.
test.each([
	['PT-br', 'pt-BR'],
	['pt', 'en'],
	['en-GB', 'en'],
	['zh-TW', 'zh-TW'],
	['', 'de'],
	[undefined, 'de']
])('from German, setLanguage(%p) makes "%s" current', async (code, locale) => {
	const { i18n, speak } = await launch('de');
	await speak(code);
	expect(i18n.locale).toBe(locale);
});

test('the layout turns round with the language, from the next launch on', async () => {
	const english = await launch('en');
	await english.speak('ar');
	expect([english.i18n.isRTL, nextDirection()]).toEqual([false, 'rtl']);

	// Until the user has passed the lock, nobody knows of their Arabic.
	const mirrored = await launch('en', 'rtl');
	// Merely loading the module in English must not overwrite the stored direction; a call to
	// `setLanguage` does.
	expect(nextDirection()).toBe('rtl');
	expect(mirrored.i18n.isRTL).toBe(true);
	await mirrored.speak('de');
	expect([mirrored.i18n.isRTL, nextDirection()]).toEqual([true, 'ltr']);
});

test('a start in English without a user undoes the direction that Arabic has left behind', async () => {
	const { i18n, keepLayoutDirection } = await launch('en-US', 'rtl');
	// Has to be called explicitly, as no `setLanguage` follows when nobody is signed in.
	keepLayoutDirection();
	expect([i18n.locale, i18n.isRTL, nextDirection()]).toEqual(['en', true, 'ltr']);
});

test.each([
	['ar', true],
	['he', true],
	['AR', false],
	['', false]
])('isRTL("%s") is %s', async (code, expected) => {
	expect((await launch('en')).isRTL(code)).toBe(expected);
});

test('a key shows its English text where its language has none', async () => {
	const { i18n, speak } = await launch('de');
	expect(i18n.t('Add_Server')).toBe('Workspace hinzufügen');
	// "Alert" comes from the English catalogue; "alert" is in neither, so the key itself is shown.
	expect([i18n.t('Alert'), i18n.t('alert')]).toEqual(['Alert', 'alert']);
	expect(i18n.isTranslated('Alert')).toBe(true);
	await speak('en');
	expect(i18n.t('Add_Server')).toBe('Add workspace');
});

test('the language so far stays until the texts of the next one have come; the last choice holds', async () => {
	const { i18n, setLanguage, languageReady } = await launch('en');
	setLanguage('de');
	expect([i18n.locale, i18n.t('Add_Server')]).toEqual(['en', 'Add workspace']);
	setLanguage('fr');
	setLanguage('en');
	// Both fetches finish after English was chosen again. They store their texts but must not
	// switch to them, which is why German can be spoken at once further down.
	await languageReady('de');
	await languageReady('fr');
	expect(i18n.locale).toBe('en');
	setLanguage('de');
	expect([i18n.locale, document.documentElement.lang]).toEqual(['de', 'de']);
});

test('texts that stay away are waited for once, however many ask, and are used when they come at last', async () => {
	const { i18n, LANGUAGES, setLanguage, languageReady, onLanguageSwitch } = await launch('en');
	const arabic = LANGUAGES.find(({ value }) => value === 'ar');
	if (!arabic) throw new Error('Arabic is missing');
	// The first fetch fails, which ends the wait without an error and forgets the fetch, so the
	// next `languageReady` tries again. The direction is stored regardless.
	const fetching = jest.spyOn(arabic, 'file').mockRejectedValueOnce(new Error('Offline'));
	setLanguage('ar');
	await languageReady();
	expect([i18n.locale, nextDirection()]).toEqual(['en', 'rtl']);

	// Must precede the second fetch, whose time limit starts together with it.
	jest.useFakeTimers();
	let arrive = (_texts: Record<string, string>) => {};
	fetching.mockReturnValueOnce(
		new Promise(resolve => {
			arrive = resolve;
		})
	);
	const first = languageReady();
	await jest.advanceTimersByTimeAsync(5000);
	await first;
	// Joins the fetch still pending, whose wait is already over. A new limit would hang here,
	// since the fake clock is no longer advanced.
	await languageReady('ar');
	jest.useRealTimers();
	await new Promise<void>(resolve => {
		// Registered before the texts arrive, so the switch can't be missed.
		onLanguageSwitch(resolve);
		arrive({ Add_Server: 'إضافة' });
	});
	expect([i18n.locale, i18n.t('Add_Server')]).toEqual(['ar', 'إضافة']);
});

test('placeholders take the values as they are', async () => {
	const { t } = (await launch('en')).i18n;
	expect(t('and_N_more', { count: 2 })).toBe('and 2 more');
	// "$&" would be expanded in a plain replacement string, and a second pass would fill the
	// inserted "{{name}}".
	expect(t('A11y_in_app_notification', { name: '$&', message: '{{name}}' })).toBe('New message from $&: {{name}}');
	// Zero is a value and is shown; `constructor` is only inherited by the options, so its
	// placeholder stays.
	expect(t('not a key {{n}} {{constructor}}', { defaultValue: '{{n}} {{constructor}}', n: 0 })).toBe(
		'0 {{constructor}}'
	);
});

test('names that every object has are no message keys', async () => {
	const { i18n } = await launch('en');
	expect(i18n.isTranslated('constructor')).toBe(false);
	expect(i18n.t('constructor', { defaultValue: 'Builder' })).toBe('Builder');
});

test('dates follow the language', async () => {
	const { LANGUAGES, speak, dateLib, datePattern, toDateLibLocale } = await launch('de');
	for (const { value } of LANGUAGES) {
		await speak(value);
		// dayjs keeps its former locale when given one it hasn't loaded, so a missing locale
		// import shows up here.
		expect(dateLib().locale()).toBe(toDateLibLocale(value));
	}
	await speak('no');
	expect(dateLib('2024-03-01').format(datePattern('MMM D', 'dddd LL'))).toBe('fredag 1. mars 2024');
	await speak('hi');
	// 14:07 becomes "2:07 PM" with the marker last, thanks to the rewritten Hindi formats.
	expect(dateLib('2024-03-01T14:07:00').format('LL, LT')).toBe('1 मार्च 2024, 2:07 PM');
	await speak('cs');
	expect(dateLib('2024-03-01').format('LL')).toBe('1. března 2024');
	await speak('en');
	expect(dateLib('2024-03-01T12:00:00').format('[Yesterday] LT, MMMM Do')).toBe('Yesterday 12:00 PM, March 1st');
});
