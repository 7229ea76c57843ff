import { getLocales } from 'expo-localization';

// Languages that are offered under another code than the one devices report.
const OTHER_NAMES: Record<string, string> = { nb: 'no' };
const TRADITIONAL_CHINESE_REGIONS = ['TW', 'HK', 'MO'];

/**
 * The first of the device's languages that is among the given codes: in the same regional form if there is
 * one, else in any form of the language.
 */
export function findBestLanguage(codes: string[]): string | null {
	for (const { languageTag, languageCode, languageScriptCode, regionCode } of getLocales()) {
		const language = (languageCode ?? languageTag.split('-')[0] ?? '').toLowerCase();
		const wanted = [languageTag, OTHER_NAMES[language] ?? language];
		if (language === 'zh') {
			const isTraditional =
				/-Hant\b/i.test(languageTag) ||
				languageScriptCode === 'Hant' ||
				(languageScriptCode !== 'Hans' && TRADITIONAL_CHINESE_REGIONS.includes(regionCode ?? ''));
			wanted.push(isTraditional ? 'zh-TW' : 'zh-CN');
		}
		const match = wanted.map(tag => codes.find(code => isSame(code, tag))).find(Boolean);
		const sameLanguage = codes.find(code => isSame(code.split('-')[0] ?? '', language));
		if (match ?? sameLanguage) return match ?? sameLanguage ?? null;
	}
	return null;
}

function isSame(code: string, tag: string): boolean {
	return code.toLowerCase() === tag.toLowerCase();
}
