import type { Catalogue } from './catalogue';
import { english } from './english';
import { translations } from './translations';

export interface Language {
	label: string;
	value: string;
	/** Reads the catalogue when it is first asked for. A browser has to fetch it. */
	file: () => Catalogue | Promise<Catalogue>;
}

export const ENGLISH: Language = { label: 'English', value: 'en', file: () => english };

/** Each catalogue has a name here: without one nobody could choose its language. */
const labels: Readonly<Record<keyof typeof translations, string>> = {
	ar: 'العربية',
	bn: 'বাংলা',
	cs: 'Czech',
	de: 'Deutsch',
	es: 'Español',
	fi: 'Finnish',
	fr: 'Français',
	hi: 'हिन्दी',
	hu: 'Hungarian',
	it: 'Italiano',
	ja: '日本語',
	nl: 'Nederlands',
	no: 'Norwegian',
	nn: 'Norwegian Nynorsk',
	'pt-BR': 'Português (BR)',
	'pt-PT': 'Português (PT)',
	ru: 'Russian',
	'sl-SI': 'Slovenian (Slovenia)',
	sv: 'Swedish',
	ta: 'தமிழ்',
	te: 'తెలుగు',
	tr: 'Türkçe',
	'zh-CN': '简体中文',
	'zh-TW': '繁體中文'
};

const others = Object.keys(labels) as (keyof typeof translations)[];

export const LANGUAGES: readonly Language[] = [
	ENGLISH,
	...others.map(value => ({ label: labels[value], value, file: translations[value] }))
];
