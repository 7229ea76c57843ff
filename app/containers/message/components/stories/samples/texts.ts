/** What people write, and what becomes of it. */
import { BOT } from '@/stories/demoWorkspace';
import { FIXTURE_USERNAME, loremSentence } from '../fixtures';
import type { StoryInputs } from '../storyMessage';
import { DISPLAY_NAME, loremAuthor } from './people';

/**
 * Lists of inputs, one entry for a message. Most of the variety is in msg itself; mentions,
 * channels and reactions are given beside the text as data of the message.
 */
type Messages = readonly StoryInputs[];

export const basic: Messages = [{ msg: 'Message' }, { msg: loremSentence }];

/**
 * An entry without a header is grouped under a previous message that is made up from the entry
 * itself, not under its neighbour in this list. So "This is the third message" has no header
 * although the entry before it is by somebody else.
 */
export const grouped: Messages = [
	{ msg: '...' },
	{ msg: 'Different user', author: loremAuthor },
	{ msg: 'This is the third message', isHeader: false },
	{ msg: 'This is the second message', isHeader: false },
	{ msg: 'This is the first message' }
];

export const withoutHeader: Messages = [{ msg: 'Message', isHeader: false }];

export const blockQuotes: Messages = [
	{ msg: '> Testing block quote' },
	{ msg: '> Testing block quote\nTesting block quote' }
];

/**
 * The last two are one list split over two messages, so the second starts at 2.
 */
export const lists: Messages = [
	{ msg: '* Dogs\n* cats\n- cats' },
	{ msg: '1. Dogs \n2. Cats' },
	{ msg: '1. Dogs' },
	{ msg: '2. Cats', isHeader: false }
];

/**
 * Whom and what the texts below mention. The names "here" and "all" are entered as users, and the
 * team has a name but no user name.
 */
const named = {
	mentions: [
		{ _id: 'random', ...BOT, type: 'user' },
		{ _id: 'random2', name: DISPLAY_NAME, username: FIXTURE_USERNAME, type: 'user' },
		{ _id: 'here', username: 'here', type: 'user' },
		{ _id: 'all', username: 'all', type: 'user' },
		{ _id: 'team', name: 'team', type: 'team' }
	],
	channels: [{ _id: 'GENERAL', name: 'general' }]
};

/**
 * The first names everything in the lists above, the second puts the same mentions except the team
 * among words.
 */
export const mentions: Messages = [
	{ ...named, msg: `@${BOT.username} @${FIXTURE_USERNAME} @all @here #general @team` },
	{
		...named,
		msg:
			`@${BOT.username} Lorem ipsum dolor @${FIXTURE_USERNAME} sit amet, @all consectetur adipiscing @here elit, ` +
			'sed do eiusmod tempor #general incididunt ut labore et dolore magna aliqua.'
	}
];

export const emojis: Messages = [
	{ msg: '👊🤙👏' },
	{ msg: '👏' },
	{ msg: ':spark_ship: :comet_ship: :dancefloor:' },
	{ msg: ':spark_ship:' },
	{ msg: '🤙:spark_ship:' },
	{ msg: '🤙:spark_ship:🤙🤙' }
];

/**
 * Goes to the room provider, where it replaces the usual format "LT".
 */
export const otherTimeFormat: Messages = [{ msg: 'Testing', timeFormat: 'DD MMMM YYYY' }];

/**
 * The emoji serves as _id too. Calls from map need a function around this one, or the index would
 * arrive as usernames.
 */
const reaction = (emoji: string, usernames = [FIXTURE_USERNAME]) => ({ _id: emoji, emoji, usernames });
/**
 * The count is the length of the list of names, so 99 gives 99 entries. None of them is the
 * fixture user, unlike in a plain reaction. Without fill the list would have holes, which map and
 * its like skip.
 */
const byMany = (emoji: string, count: number) => reaction(emoji, Array<string>(count).fill(''));

export const reactions: Messages = [
	{
		msg: 'Reactions',
		reactions: [reaction(':joy:'), byMany(':dancefloor:', 99), byMany(':thinking:', 999), byMany(':thinking:', 9999)]
	},
	{
		msg: 'Multiple Reactions',
		reactions: [
			':dancefloor:',
			':spark_ship:',
			':comet_ship:',
			':heart:',
			':dog:',
			':grinning:',
			':grimacing:',
			':grin:'
		].map(emoji => reaction(emoji))
	}
];
