/** The catalogues beside the English one. Each `require` stands inside its function, so that it costs nothing until then. */
import type { Catalogue } from './catalogue';

export const translations = {
	ar: (): Catalogue => require('./catalogues/ar.json'),
	bn: (): Catalogue => require('./catalogues/bn.json'),
	cs: (): Catalogue => require('./catalogues/cs.json'),
	de: (): Catalogue => require('./catalogues/de.json'),
	es: (): Catalogue => require('./catalogues/es.json'),
	fi: (): Catalogue => require('./catalogues/fi.json'),
	fr: (): Catalogue => require('./catalogues/fr.json'),
	hi: (): Catalogue => require('./catalogues/hi.json'),
	hu: (): Catalogue => require('./catalogues/hu.json'),
	it: (): Catalogue => require('./catalogues/it.json'),
	ja: (): Catalogue => require('./catalogues/ja.json'),
	nl: (): Catalogue => require('./catalogues/nl.json'),
	no: (): Catalogue => require('./catalogues/no.json'),
	nn: (): Catalogue => require('./catalogues/nn.json'),
	'pt-BR': (): Catalogue => require('./catalogues/pt-BR.json'),
	'pt-PT': (): Catalogue => require('./catalogues/pt-PT.json'),
	ru: (): Catalogue => require('./catalogues/ru.json'),
	'sl-SI': (): Catalogue => require('./catalogues/sl-SI.json'),
	sv: (): Catalogue => require('./catalogues/sv.json'),
	ta: (): Catalogue => require('./catalogues/ta.json'),
	te: (): Catalogue => require('./catalogues/te.json'),
	tr: (): Catalogue => require('./catalogues/tr.json'),
	'zh-CN': (): Catalogue => require('./catalogues/zh-CN.json'),
	'zh-TW': (): Catalogue => require('./catalogues/zh-TW.json')
};
