/** The emoticons that people type, and the emoji that they stand for. */

/** The emoji, its name, and its emoticons with blanks between. Letter case counts. */
const ROWS: readonly (readonly [emoji: string, name: string, emoticons: string])[] = [
	['🙆', 'ok_woman', '*\\0/* *\\O/* \\0/ \\O/'],
	['😑', 'expressionless', '-___- -__- -_-'],
	['😂', 'joy', ":'-) :')"],
	['😅', 'sweat_smile', "':-) ':-D ':) '=) ':D '=D"],
	['😆', 'laughing', '>:-) >:) >;) >=)'],
	['😓', 'sweat', "':-( ':( '=("],
	['😠', 'angry', '>:-( >:( :@'],
	['😢', 'cry', ":'-( :'( ;-( ;("],
	['😇', 'innocent', 'O:-) 0:-3 0:-) 0;^) O;-) 0;-) O:-3 0:3 0:) O:) O=) O:3'],
	['😛', 'stuck_out_tongue', ':-Þ :-P :Þ :-b :P =P :b'],
	['💔', 'broken_heart', '</3'],
	['😃', 'smiley', ':-D =D'],
	['😉', 'wink', ';-) *-) ;-] ;^) ;) *) ;] ;D'],
	['😘', 'kissing_heart', ':-* :^* :* =*'],
	['😜', 'stuck_out_tongue_winking_eye', '>:P X-P'],
	['😞', 'disappointed', '>:[ :-( :-[ :( :[ =('],
	['😣', 'persevere', '>.<'],
	['😵', 'dizzy_face', '#-) %-) X-) #) %) X)'],
	['😎', 'sunglasses', 'B-) 8-) B-D 8-D B) 8)'],
	['😕', 'confused', '>:\\ >:/ :-/ :-. :/ :\\ =/ =\\ :L =L'],
	['😮', 'open_mouth', ':-O O_O >:O :O'],
	['😶', 'no_mouth', ':-X :-# :X :# =X =#'],
	['🙂', 'slight_smile', ':-) :) =] =) :]'],
	['👍', 'thumbsup', '(y)'],
	['❤', 'heart', '<3'],
	['😨', 'fearful', 'D:'],
	['😳', 'flushed', ':$ =$'],
	['😄', 'smile', ':D']
];

const each = ROWS.flatMap(([emoji, name, emoticons]) => emoticons.split(' ').map(typed => ({ typed, emoji, name })));

const emoticons: ReadonlyMap<string, string> = new Map(each.map(({ typed, emoji }) => [typed, emoji]));
export default emoticons;

export const emoticonNames: ReadonlyMap<string, string> = new Map(each.map(({ typed, name }) => [typed, name]));

/** The source of a pattern that matches any emoticon. None begins with another, so their order doesn't matter. */
export const asciiRegexp = each.map(({ typed }) => typed.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')).join('|');

/** The same for an emoticon that stands by itself: ":/" within an address is none. */
export const standingEmoticon = `(?<!\\S)(?:${asciiRegexp})(?=[\\s!,.?]|$)`;
