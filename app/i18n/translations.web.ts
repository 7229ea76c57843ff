/** The catalogues beside the English one. Each is a file of its own, so that nobody downloads those of other languages. */
import type { Catalogue } from './catalogue';

export const translations = {
	ar: () => textsOf(import('./catalogues/ar.json')),
	bn: () => textsOf(import('./catalogues/bn.json')),
	cs: () => textsOf(import('./catalogues/cs.json')),
	de: () => textsOf(import('./catalogues/de.json')),
	es: () => textsOf(import('./catalogues/es.json')),
	fi: () => textsOf(import('./catalogues/fi.json')),
	fr: () => textsOf(import('./catalogues/fr.json')),
	hi: () => textsOf(import('./catalogues/hi.json')),
	hu: () => textsOf(import('./catalogues/hu.json')),
	it: () => textsOf(import('./catalogues/it.json')),
	ja: () => textsOf(import('./catalogues/ja.json')),
	nl: () => textsOf(import('./catalogues/nl.json')),
	no: () => textsOf(import('./catalogues/no.json')),
	nn: () => textsOf(import('./catalogues/nn.json')),
	'pt-BR': () => textsOf(import('./catalogues/pt-BR.json')),
	'pt-PT': () => textsOf(import('./catalogues/pt-PT.json')),
	ru: () => textsOf(import('./catalogues/ru.json')),
	'sl-SI': () => textsOf(import('./catalogues/sl-SI.json')),
	sv: () => textsOf(import('./catalogues/sv.json')),
	ta: () => textsOf(import('./catalogues/ta.json')),
	te: () => textsOf(import('./catalogues/te.json')),
	tr: () => textsOf(import('./catalogues/tr.json')),
	'zh-CN': () => textsOf(import('./catalogues/zh-CN.json')),
	'zh-TW': () => textsOf(import('./catalogues/zh-TW.json'))
};

const textsOf = async (file: Promise<{ readonly default: Catalogue }>): Promise<Catalogue> => (await file).default;
