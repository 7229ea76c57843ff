/** Texts in the user's language. The device chooses it at launch, then the signed-in user's record. */
import { findBestLanguage } from '@/platform/languages';
import { forceRTL, isLayoutRTL } from '@/platform/window/layoutDirection';
import english from './catalogues/en.json';
import { dateLib, toDateLibLocale } from './dateLib';
import { type Catalogue, LANGUAGES } from './languages';

export { LANGUAGES };

/** The key of one of our texts. */
export type MessageKey = keyof typeof english;

interface TranslateOptions {
	/** Shown when no catalogue has the key. */
	defaultValue?: string;
	[placeholder: string]: string | number | null | undefined;
}

const i18n = {
	/** The `value` of a row of `LANGUAGES`. */
	locale: 'en',
	/** Whether the screens are laid out from right to left now. A switch shows after the next launch only. */
	isRTL: isLayoutRTL(),
	t,
	isTranslated
};

export default i18n;

let catalogue: Catalogue = english;

/**
 * The text of a message key, its "{{name}}" placeholders filled from the options. What may be a key or a ready text, such
 * as a label that the workspace has sent, says itself what is shown when it is none.
 */
function t(key: MessageKey, options?: TranslateOptions): string;
function t(key: string, options: TranslateOptions & { defaultValue: string }): string;
function t(key: string, options: TranslateOptions = {}): string {
	const text = lookUp(catalogue, key) ?? lookUp(english, key) ?? options.defaultValue ?? key.replaceAll('_', ' ');
	return text.replace(/{{(\w+)}}/g, (placeholder, name: string) =>
		Object.hasOwn(options, name) ? String(options[name] ?? '') : placeholder
	);
}

/** Whether a code that came from outside is a message key, so that it can be shown as a text of ours. */
function isTranslated(key: string): key is MessageKey {
	return lookUp(english, key) !== undefined;
}

function lookUp(texts: Catalogue, key: string): string | undefined {
	return Object.hasOwn(texts, key) ? texts[key] : undefined;
}

/** Switches the language; an unknown one means English. Screens show it when they next render. */
export function setLanguage(code: string | null | undefined): void {
	if (!code) return;
	speak(code);
	keepLayoutDirection();
}

/** From the next start on the layout has the direction of the language that the app speaks now. */
export function keepLayoutDirection(): void {
	forceRTL(isRTL(i18n.locale));
}

function speak(code: string): void {
	const language = LANGUAGES.find(({ value }) => value.toLowerCase() === code.toLowerCase());
	const locale = language?.value ?? 'en';
	if (locale === i18n.locale) return;
	i18n.locale = locale;
	catalogue = language?.file() ?? english;
	dateLib.locale(toDateLibLocale(locale));
}

const RTL_LOCALES = ['ar', 'ckb', 'fa', 'he', 'ks', 'lrc', 'mzn', 'ps', 'ug', 'ur', 'yi'];

export function isRTL(code: string | null | undefined): boolean {
	return !!code && RTL_LOCALES.includes(code);
}

/** Whether the layout has another direction than the language that the app speaks now. Only a new start turns it. */
export const mustTurnRound = (): boolean => isRTL(i18n.locale) !== isLayoutRTL();

// The direction stays: whoever is signed in may have chosen another language, which isn't known before the lock is open.
speak(findBestLanguage(LANGUAGES.map(({ value }) => value)) ?? 'en');
