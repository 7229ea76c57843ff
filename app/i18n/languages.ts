/** Message keys and their texts. A key that a catalogue lacks shows its English text. */
export type Catalogue = Readonly<Record<string, string>>;

export interface Language {
	label: string;
	value: string;
	/** Reads the catalogue when it is first asked for. */
	file: () => Catalogue;
}

const untranslated: Catalogue = {};

// Each `require` stands inside its function, so that a catalogue costs nothing before its language is chosen.
export const LANGUAGES: readonly Language[] = [
	{ label: 'English', value: 'en', file: () => require('./catalogues/en.json') },
	{ label: 'العربية', value: 'ar', file: () => untranslated },
	{ label: 'বাংলা', value: 'bn', file: () => untranslated },
	{ label: 'Czech', value: 'cs', file: () => untranslated },
	{ label: 'Deutsch', value: 'de', file: () => untranslated },
	{ label: 'Español', value: 'es', file: () => untranslated },
	{ label: 'Finnish', value: 'fi', file: () => untranslated },
	{ label: 'Français', value: 'fr', file: () => untranslated },
	{ label: 'हिन्दी', value: 'hi', file: () => untranslated },
	{ label: 'Hungarian', value: 'hu', file: () => untranslated },
	{ label: 'Italiano', value: 'it', file: () => untranslated },
	{ label: '日本語', value: 'ja', file: () => untranslated },
	{ label: 'Nederlands', value: 'nl', file: () => untranslated },
	{ label: 'Norwegian', value: 'no', file: () => untranslated },
	{ label: 'Norwegian Nynorsk', value: 'nn', file: () => untranslated },
	{ label: 'Português (BR)', value: 'pt-BR', file: () => untranslated },
	{ label: 'Português (PT)', value: 'pt-PT', file: () => untranslated },
	{ label: 'Russian', value: 'ru', file: () => untranslated },
	{ label: 'Slovenian (Slovenia)', value: 'sl-SI', file: () => untranslated },
	{ label: 'Swedish', value: 'sv', file: () => untranslated },
	{ label: 'தமிழ்', value: 'ta', file: () => untranslated },
	{ label: 'తెలుగు', value: 'te', file: () => untranslated },
	{ label: 'Türkçe', value: 'tr', file: () => untranslated },
	{ label: '简体中文', value: 'zh-CN', file: () => untranslated },
	{ label: '繁體中文', value: 'zh-TW', file: () => untranslated }
];
