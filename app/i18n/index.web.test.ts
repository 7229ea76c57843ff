import type * as DateLibModule from './dateLib';
import type * as I18nModule from './index';

/** The module as a launch of the app would load it. */
function launch(deviceLanguage: string, keptDirection = 'ltr') {
	jest.spyOn(navigator, 'languages', 'get').mockReturnValue([deviceLanguage]);
	window.localStorage.setItem('layoutDirection', keptDirection);
	jest.resetModules();
	const launched: typeof I18nModule = require('./index');
	const dates: typeof DateLibModule = require('./dateLib');
	return { ...launched, ...dates, i18n: launched.default };
}

const nextDirection = () => window.localStorage.getItem('layoutDirection');

test.each([
	['PT-br', 'pt-BR'],
	['pt', 'en'],
	['en-GB', 'en'],
	['zh-TW', 'zh-TW'],
	['', 'de'],
	[undefined, 'de']
])('from German, setLanguage(%p) makes "%s" current', (code, locale) => {
	const { i18n, setLanguage } = launch('de');
	setLanguage(code);
	expect(i18n.locale).toBe(locale);
});

test('the layout turns round with the language, from the next launch on', () => {
	const english = launch('en');
	english.setLanguage('ar');
	expect([english.i18n.isRTL, nextDirection()]).toEqual([false, 'rtl']);

	// Until the user has passed the lock, nobody knows of their Arabic.
	const mirrored = launch('en', 'rtl');
	expect(nextDirection()).toBe('rtl');
	expect(mirrored.i18n.isRTL).toBe(true);
	mirrored.setLanguage('de');
	expect([mirrored.i18n.isRTL, nextDirection()]).toEqual([true, 'ltr']);
});

test('a start in English without a user undoes the direction that Arabic has left behind', () => {
	const { i18n, keepLayoutDirection } = launch('en-US', 'rtl');
	keepLayoutDirection();
	expect([i18n.locale, i18n.isRTL, nextDirection()]).toEqual(['en', true, 'ltr']);
});

test.each([
	['ar', true],
	['he', true],
	['AR', false],
	['', false]
])('isRTL("%s") is %s', (code, expected) => {
	expect(launch('en').isRTL(code)).toBe(expected);
});

test('a key shows its English text where its language has none', () => {
	const { i18n, setLanguage } = launch('en');
	setLanguage('de');
	expect(i18n.t('Add_Server')).toBe('Add workspace');
	expect([i18n.t('Alert'), i18n.t('alert')]).toEqual(['Alert', 'alert']);
	expect(i18n.isTranslated('Add_Server')).toBe(true);
});

test('placeholders take the values as they are', () => {
	const { t } = launch('en').i18n;
	expect(t('and_N_more', { count: 2 })).toBe('and 2 more');
	expect(t('A11y_in_app_notification', { name: '$&', message: '{{name}}' })).toBe('New message from $&: {{name}}');
	expect(t('not a key {{n}} {{constructor}}', { defaultValue: '{{n}} {{constructor}}', n: 0 })).toBe(
		'0 {{constructor}}'
	);
});

test('names that every object has are no message keys', () => {
	const { i18n } = launch('en');
	expect(i18n.isTranslated('constructor')).toBe(false);
	expect(i18n.t('constructor', { defaultValue: 'Builder' })).toBe('Builder');
});

test('dates follow the language', () => {
	const { LANGUAGES, setLanguage, dateLib, toDateLibLocale } = launch('de');
	for (const { value } of LANGUAGES) {
		setLanguage(value);
		expect(dateLib().locale()).toBe(toDateLibLocale(value));
	}
	setLanguage('no');
	expect(dateLib('2024-03-01').format('dddd')).toBe('fredag');
	setLanguage('en');
	expect(dateLib('2024-03-01T12:00:00').format('[Yesterday] LT, MMMM Do')).toBe('Yesterday 12:00 PM, March 1st');
});
