/** The catalogues beside the English one. Each is a file of its own, so that nobody downloads those of other languages. */
import type { Catalogue } from './catalogue';

/**
 * These functions return promises, while those in translations.ts return the catalogue at once.
 * `Language.file` allows both, so whoever calls it has to await the result.
 */
export const translations = {
	// Both imports have started by the time textsOf is called, so the two files load side by side.
	// Their order as arguments matters: the additions come second and override the catalogue.
	ar: () => textsOf(import('./catalogues/ar.json'), import('./additions/ar.json')),
	bn: () => textsOf(import('./catalogues/bn.json'), import('./additions/bn.json')),
	cs: () => textsOf(import('./catalogues/cs.json'), import('./additions/cs.json')),
	de: () => textsOf(import('./catalogues/de.json'), import('./additions/de.json')),
	es: () => textsOf(import('./catalogues/es.json'), import('./additions/es.json')),
	fi: () => textsOf(import('./catalogues/fi.json'), import('./additions/fi.json')),
	fr: () => textsOf(import('./catalogues/fr.json'), import('./additions/fr.json')),
	hi: () => textsOf(import('./catalogues/hi.json'), import('./additions/hi.json')),
	hu: () => textsOf(import('./catalogues/hu.json'), import('./additions/hu.json')),
	it: () => textsOf(import('./catalogues/it.json'), import('./additions/it.json')),
	ja: () => textsOf(import('./catalogues/ja.json'), import('./additions/ja.json')),
	nl: () => textsOf(import('./catalogues/nl.json'), import('./additions/nl.json')),
	no: () => textsOf(import('./catalogues/no.json'), import('./additions/no.json')),
	nn: () => textsOf(import('./catalogues/nn.json'), import('./additions/nn.json')),
	'pt-BR': () => textsOf(import('./catalogues/pt-BR.json'), import('./additions/pt-BR.json')),
	'pt-PT': () => textsOf(import('./catalogues/pt-PT.json'), import('./additions/pt-PT.json')),
	ru: () => textsOf(import('./catalogues/ru.json'), import('./additions/ru.json')),
	'sl-SI': () => textsOf(import('./catalogues/sl-SI.json'), import('./additions/sl-SI.json')),
	sv: () => textsOf(import('./catalogues/sv.json'), import('./additions/sv.json')),
	ta: () => textsOf(import('./catalogues/ta.json'), import('./additions/ta.json')),
	te: () => textsOf(import('./catalogues/te.json'), import('./additions/te.json')),
	tr: () => textsOf(import('./catalogues/tr.json'), import('./additions/tr.json')),
	'zh-CN': () => textsOf(import('./catalogues/zh-CN.json'), import('./additions/zh-CN.json')),
	'zh-TW': () => textsOf(import('./catalogues/zh-TW.json'), import('./additions/zh-TW.json'))
};

/**
 * Merges the files from left to right. Promise.all keeps the order of its arguments, not that of
 * arrival, so a quick second file still overrides the first. If one import fails the whole promise
 * rejects, and no half-filled catalogue gets out.
 */
async function textsOf(...files: readonly Promise<{ readonly default: Catalogue }>[]): Promise<Catalogue> {
	// A dynamic import gives the JSON's content as `default`. The empty object is the target,
	// since assigning into the first file's content would change the module that later imports get
	// again.
	return Object.assign({}, ...(await Promise.all(files)).map(file => file.default));
}
