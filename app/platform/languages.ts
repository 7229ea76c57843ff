import { getLocales } from 'expo-localization';

/**
 * The first of the device's languages that is among the given codes: in the same regional form if there is one, else in the
 * form that its readers are used to.
 */
export function findBestLanguage(codes: string[]): string | null {
	for (const { languageTag } of getLocales()) {
		const tag = languageTag.toLowerCase();
		const [language = '', ...parts] = tag.split('-');
		const match =
			codes.find(code => code.toLowerCase() === tag) ??
			codes.find(code => code === sisters[language]?.(parts)) ??
			codes.find(code => code.toLowerCase().split('-')[0] === language);
		if (match) return match;
	}
	return null;
}

/** Languages that are offered in several forms, or under another code than the one devices report. */
const sisters: Readonly<Record<string, (parts: readonly string[]) => string>> = {
	nb: () => 'no',
	// Portuguese without a region is Brazil's, and that of other regions is written as in Portugal.
	pt: parts => (parts.length && !parts.includes('br') ? 'pt-PT' : 'pt-BR'),
	zh: parts => {
		const isTraditional = parts.includes('hant') || ['tw', 'hk', 'mo'].some(region => parts.includes(region));
		return isTraditional && !parts.includes('hans') ? 'zh-TW' : 'zh-CN';
	}
};
