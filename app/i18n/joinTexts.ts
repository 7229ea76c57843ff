/** Texts that are put together at run time, with the marks of the user's language. Nothing else joins what people read. */
import i18n from './index';

type Piece = string | number | false | null | undefined;

/**
 * - `words` follow each other in a phrase: "Uploading notes.pdf".
 * - `details` are named one after the other: "Settings, Selected".
 * - `list`: "alice, bob, carol"; `and`: "alice, bob and carol".
 * - `value` tells what its label announces: "Timezone: UTC".
 * - `sentences` stand on their own: "Encrypted. Only members can read it".
 */
type Joint = 'words' | 'details' | 'list' | 'and' | 'value' | 'sentences';

interface Marks {
	readonly comma: string;
	/** Between the names of a list. */
	readonly listComma?: string;
	readonly colon: string;
	readonly stop: string;
}

const USUAL: Marks = { comma: ', ', colon: ': ', stop: '. ' };
const CHINESE: Marks = { comma: '，', listComma: '、', colon: '：', stop: '。' };

const marks: Readonly<Record<string, Marks>> = {
	ar: { ...USUAL, comma: '، ' },
	bn: { ...USUAL, stop: '। ' },
	fr: { ...USUAL, colon: '\u00a0: ' },
	hi: { ...USUAL, stop: '। ' },
	ja: { ...USUAL, comma: '、', stop: '。' },
	'zh-CN': CHINESE,
	'zh-TW': CHINESE
};

/** Leaves out what is empty. */
export function joinTexts(joint: Joint, ...pieces: readonly Piece[]): string {
	const texts = pieces.map(piece => (piece || piece === 0 ? String(piece).trim() : '')).filter(Boolean);
	const { comma, listComma = comma, colon, stop } = marksInUse();
	switch (joint) {
		case 'words':
			return texts.reduce(follow, '');
		case 'details':
			return texts.join(comma);
		case 'list':
			return texts.join(listComma);
		case 'and': {
			const last = texts.pop() ?? '';
			return texts.length ? follow(texts.join(listComma), withAnd(last)) : last;
		}
		case 'value':
			return texts.reduce(
				(label, text) => (!label || /[:：]$/.test(label) ? follow(label, text) : label + colon + text),
				''
			);
		case 'sentences':
			return texts.reduce((before, text) => (isEnded(before) ? follow(before, text) : before + stop + text), '');
	}
}

/** A text with its full stop, unless it ends in a mark of its own. */
export const endSentence = (text: string): string => (isEnded(text) ? text : text + marksInUse().stop.trim());

/** A noun that is a label by itself, as it is written within a sentence. */
export const withinSentence = (noun: string): string =>
	i18n.locale === 'de' ? noun : noun.toLocaleLowerCase(i18n.locale);

const marksInUse = (): Marks => marks[i18n.locale] ?? USUAL;

const isEnded = (text: string): boolean => !text || /[.!?…。！？।؟]$/.test(text);

const CHINESE_OR_JAPANESE = '[\\u3000-\\u30ff\\u3400-\\u9fff\\uff00-\\uffef]';
const END_WITHOUT_BLANK = new RegExp(`${CHINESE_OR_JAPANESE}$`);
const START_WITHOUT_BLANK = new RegExp(`^${CHINESE_OR_JAPANESE}`);

/** Chinese and Japanese have blanks only beside words of other scripts, Japanese none after numbers either. */
function follow(before: string, text: string): string {
	const endsTightly = END_WITHOUT_BLANK.test(before) || (i18n.locale === 'ja' && /\d$/.test(before));
	const isTight = !before || !text || (endsTightly && START_WITHOUT_BLANK.test(text));
	return isTight ? before + text : `${before} ${text}`;
}

function withAnd(text: string): string {
	const and = i18n.t('and');
	// Arabic writes it together with the next word.
	return and === 'و' ? and + text : follow(and, text);
}
