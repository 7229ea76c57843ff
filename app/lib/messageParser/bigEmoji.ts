import { asciiRegexp, emoticonNames } from '../emoji/emoticons';
import { type Block, type Emoji, plainText } from './nodes';

const PICTURE = '(?![©®™])\\p{Extended_Pictographic}(?:\\uFE0F|\\p{Emoji_Modifier})?';
const CHARACTERS = `\\p{Regional_Indicator}{2}|[\\d#*]\\uFE0F?\\u20E3|${PICTURE}[\\u{E0020}-\\u{E007F}]*(?:\\u200D${PICTURE})*`;
const NEXT_EMOJI = new RegExp(`\\s*(?:(${CHARACTERS})|:([-+\\w]+):|(?<!\\S)(${asciiRegexp})(?!\\S))\\s*`, 'uy');

const MOST = 3;
/** The longest emoji has ten characters, a name may have a few dozen. */
const LONGEST_TEXT = 300;

/** A message of nothing but a few emoji, which shows them large. */
export function parseBigEmoji(text: string): Block | null {
	if (text.length > LONGEST_TEXT) return null;
	const emoji: Emoji[] = [];
	for (let at = 0; at < text.length; at = NEXT_EMOJI.lastIndex) {
		NEXT_EMOJI.lastIndex = at;
		const [, unicode, name, emoticon] = NEXT_EMOJI.exec(text) ?? [];
		if (unicode) emoji.push({ type: 'EMOJI', unicode });
		else if (name) emoji.push({ type: 'EMOJI', value: plainText(name), shortCode: name });
		else if (emoticon)
			emoji.push({ type: 'EMOJI', value: plainText(emoticon), shortCode: emoticonNames.get(emoticon) });
		else return null;
		if (emoji.length > MOST) return null;
	}
	return emoji.length ? { type: 'BIG_EMOJI', value: emoji } : null;
}
