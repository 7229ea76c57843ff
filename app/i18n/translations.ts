/** The catalogues beside the English one. Each `require` stands inside its function, so that it costs nothing until then. */
import type { Catalogue } from './catalogue';

/**
 * languages.ts looks up an entry here for each of its labels, and translations.web.ts exports the
 * same name for the web. A language therefore needs its key in both: where one lacks it, `file`
 * would be undefined for that language. The stated return type is what gives callers a Catalogue,
 * because `require` itself yields untyped data.
 */
export const translations = {
	// The additions are spread last, so their text wins where both files hold the same key. The
	// spread also makes a new object on each call and leaves the objects that `require` caches as
	// they are.
	ar: (): Catalogue => ({ ...require('./catalogues/ar.json'), ...require('./additions/ar.json') }),
	bn: (): Catalogue => ({ ...require('./catalogues/bn.json'), ...require('./additions/bn.json') }),
	cs: (): Catalogue => ({ ...require('./catalogues/cs.json'), ...require('./additions/cs.json') }),
	// The paths are written out for each language because a bundler finds the files by the literal
	// string in `require`. One built from the key at run time wouldn't tell it which files to
	// include.
	de: (): Catalogue => ({ ...require('./catalogues/de.json'), ...require('./additions/de.json') }),
	es: (): Catalogue => ({ ...require('./catalogues/es.json'), ...require('./additions/es.json') }),
	fi: (): Catalogue => ({ ...require('./catalogues/fi.json'), ...require('./additions/fi.json') }),
	fr: (): Catalogue => ({ ...require('./catalogues/fr.json'), ...require('./additions/fr.json') }),
	hi: (): Catalogue => ({ ...require('./catalogues/hi.json'), ...require('./additions/hi.json') }),
	hu: (): Catalogue => ({ ...require('./catalogues/hu.json'), ...require('./additions/hu.json') }),
	it: (): Catalogue => ({ ...require('./catalogues/it.json'), ...require('./additions/it.json') }),
	ja: (): Catalogue => ({ ...require('./catalogues/ja.json'), ...require('./additions/ja.json') }),
	nl: (): Catalogue => ({ ...require('./catalogues/nl.json'), ...require('./additions/nl.json') }),
	no: (): Catalogue => ({ ...require('./catalogues/no.json'), ...require('./additions/no.json') }),
	nn: (): Catalogue => ({ ...require('./catalogues/nn.json'), ...require('./additions/nn.json') }),
	'pt-BR': (): Catalogue => ({ ...require('./catalogues/pt-BR.json'), ...require('./additions/pt-BR.json') }),
	'pt-PT': (): Catalogue => ({ ...require('./catalogues/pt-PT.json'), ...require('./additions/pt-PT.json') }),
	ru: (): Catalogue => ({ ...require('./catalogues/ru.json'), ...require('./additions/ru.json') }),
	'sl-SI': (): Catalogue => ({ ...require('./catalogues/sl-SI.json'), ...require('./additions/sl-SI.json') }),
	sv: (): Catalogue => ({ ...require('./catalogues/sv.json'), ...require('./additions/sv.json') }),
	ta: (): Catalogue => ({ ...require('./catalogues/ta.json'), ...require('./additions/ta.json') }),
	te: (): Catalogue => ({ ...require('./catalogues/te.json'), ...require('./additions/te.json') }),
	tr: (): Catalogue => ({ ...require('./catalogues/tr.json'), ...require('./additions/tr.json') }),
	'zh-CN': (): Catalogue => ({ ...require('./catalogues/zh-CN.json'), ...require('./additions/zh-CN.json') }),
	'zh-TW': (): Catalogue => ({ ...require('./catalogues/zh-TW.json'), ...require('./additions/zh-TW.json') })
};
