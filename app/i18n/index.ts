/** Texts in the user's language. The device chooses it at launch, then the signed-in user's record. */
import log from '@/lib/log';
import { withLimit } from '@/lib/waits/withLimit';
import { findBestLanguage } from '@/platform/languages';
import { forceRTL, isLayoutRTL } from '@/platform/window/layoutDirection';
import { tellLanguage } from '@/platform/window/pageLanguage';
import type { Catalogue } from './catalogue';
import { dateLib, toDateLibLocale } from './dateLib';
import { english } from './english';
import { ENGLISH, LANGUAGES, type Language } from './languages';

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

const followers = new Set<() => void>();

/** Calls back whenever the app speaks another language than before. Returns the way to end that. */
export function onLanguageSwitch(follow: () => void): () => void {
	followers.add(follow);
	return () => void followers.delete(follow);
}

interface Fetch {
	readonly texts: Promise<void>;
	/** Ends with them, or when whoever is to see screens has waited long enough. */
	readonly wait: Promise<void>;
}

const loaded = new Map<string, Catalogue>([['en', english]]);
const fetches = new Map<string, Fetch>();
let catalogue: Catalogue = english;
/** The language chosen last, whose texts may still be on their way. */
let wanted = ENGLISH;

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

/**
 * Switches the language; an unknown one means English. Screens show it at once, see `useLanguage`. A browser that hasn't
 * fetched the texts yet switches when they are there, see `languageReady`.
 */
export function setLanguage(code: string | null | undefined): void {
	if (!code) return;
	speak(languageOf(code));
	keepLayoutDirection();
}

/** Gets the texts of a language, so that `setLanguage` switches at once. Rejects when a browser can't fetch them. */
export async function loadLanguage(code: string): Promise<void> {
	await load(languageOf(code))?.texts;
}

/** Nobody waits longer than this for texts before they see screens: the start, the workspace and the login taken together. */
const PATIENCE = 5000;

/**
 * Waits for the texts of a language, or of the one chosen last, before the first screens are drawn in it. If they can't be had,
 * the screens come in the language so far.
 */
export async function languageReady(code?: string | null): Promise<void> {
	await load(languageOf(code || wanted.value))?.wait;
}

/**
 * From the next start on the layout has the direction of the language chosen last, whose texts may still be on their way.
 * Tells whether that could be stored.
 */
export const keepLayoutDirection = (): boolean => forceRTL(isRTL(wanted.value));

const languageOf = (code: string): Language =>
	LANGUAGES.find(({ value }) => value.toLowerCase() === code.toLowerCase()) ?? ENGLISH;

function speak(language: Language): void {
	wanted = language;
	if (!load(language)) use(language);
}

function use({ value }: Language): void {
	if (value === i18n.locale) return;
	i18n.locale = value;
	catalogue = loaded.get(value) ?? english;
	dateLib.locale(toDateLibLocale(value));
	tellLanguage(value);
	for (const follow of followers) follow();
}

/** Answers only when it has to wait for the texts. */
function load(language: Language): Fetch | undefined {
	const { value, file } = language;
	if (loaded.has(value)) return undefined;
	const known = fetches.get(value);
	if (known) return known;
	const content = file();
	if (!(content instanceof Promise)) {
		loaded.set(value, content);
		return undefined;
	}
	const texts = content
		.then(fetched => {
			loaded.set(value, fetched);
			// Another one may have been chosen meanwhile.
			if (wanted === language) use(language);
		})
		.finally(() => fetches.delete(value));
	const coming = { texts, wait: withLimit(texts, PATIENCE).catch(log) };
	fetches.set(value, coming);
	return coming;
}

const RTL_LOCALES = ['ar', 'ckb', 'fa', 'he', 'ks', 'lrc', 'mzn', 'ps', 'ug', 'ur', 'yi'];

export function isRTL(code: string | null | undefined): boolean {
	return !!code && RTL_LOCALES.includes(code);
}

/** Whether the layout has another direction than the language chosen last. Only a new start turns it. */
export const mustTurnRound = (): boolean => isRTL(wanted.value) !== isLayoutRTL();

// The direction stays: whoever is signed in may have chosen another language, which isn't known before the lock is open.
speak(languageOf(findBestLanguage(LANGUAGES.map(({ value }) => value)) ?? 'en'));
