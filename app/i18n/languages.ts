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

export const LANGUAGES: readonly Language[] = [
	ENGLISH,
	{ label: 'العربية', value: 'ar', file: translations.ar },
	{ label: 'বাংলা', value: 'bn', file: translations.bn },
	{ label: 'Czech', value: 'cs', file: translations.cs },
	{ label: 'Deutsch', value: 'de', file: translations.de },
	{ label: 'Español', value: 'es', file: translations.es },
	{ label: 'Finnish', value: 'fi', file: translations.fi },
	{ label: 'Français', value: 'fr', file: translations.fr },
	{ label: 'हिन्दी', value: 'hi', file: translations.hi },
	{ label: 'Hungarian', value: 'hu', file: translations.hu },
	{ label: 'Italiano', value: 'it', file: translations.it },
	{ label: '日本語', value: 'ja', file: translations.ja },
	{ label: 'Nederlands', value: 'nl', file: translations.nl },
	{ label: 'Norwegian', value: 'no', file: translations.no },
	{ label: 'Norwegian Nynorsk', value: 'nn', file: translations.nn },
	{ label: 'Português (BR)', value: 'pt-BR', file: translations['pt-BR'] },
	{ label: 'Português (PT)', value: 'pt-PT', file: translations['pt-PT'] },
	{ label: 'Russian', value: 'ru', file: translations.ru },
	{ label: 'Slovenian (Slovenia)', value: 'sl-SI', file: translations['sl-SI'] },
	{ label: 'Swedish', value: 'sv', file: translations.sv },
	{ label: 'தமிழ்', value: 'ta', file: translations.ta },
	{ label: 'తెలుగు', value: 'te', file: translations.te },
	{ label: 'Türkçe', value: 'tr', file: translations.tr },
	{ label: '简体中文', value: 'zh-CN', file: translations['zh-CN'] },
	{ label: '繁體中文', value: 'zh-TW', file: translations['zh-TW'] }
];
