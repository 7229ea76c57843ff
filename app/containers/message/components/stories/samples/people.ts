/** Who writes: names of all lengths, and the pictures beside them. */
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import { addressOfFile } from '@/stories/demoWorkspace';
import { defaultAuthor, longNameAuthor, loremSentence, mediumNameAuthor, shortNameAuthor } from '../fixtures';
import type { StoryInputs } from '../storyMessage';

/**
 * Lists of inputs, one entry for a message, which vary the author and leave the text plain.
 * Authors come from the fixtures, or are copies of one with a single field replaced.
 */
type Messages = readonly StoryInputs[];

/**
 * Also the name of a mentioned user in the samples of texts.
 */
export const DISPLAY_NAME = 'Petra Lindt';

/** Goes by a whole sentence. */
export const loremAuthor = { ...defaultAuthor, username: loremSentence };

/**
 * Both have the same alias, but the second has a whole sentence as user name, which shows how the
 * two share the line.
 */
export const withAlias: Messages = [
	{ msg: 'Message', alias: DISPLAY_NAME },
	{ msg: 'Message', alias: DISPLAY_NAME, author: loremAuthor }
];

export const staticAvatar: Messages = [{ msg: 'Message', avatar: addressOfFile('night-ride.jpg') }];

/**
 * The name is given on a copy of the usual author, and useRealName switches the workspace setting
 * to real names before the message is drawn.
 */
export const fullName: Messages = [
	{ msg: 'Message', author: { ...defaultAuthor, name: DISPLAY_NAME }, useRealName: true }
];

/** Everything that puts an icon beside the name. */
const allIcons = {
	isEdited: true,
	isTranslated: true,
	type: E2E_MESSAGE_TYPE,
	hasError: true,
	isReadReceiptEnabled: true
};

/**
 * Makes six messages, a plain one and one with icons for each of three authors. The tuples are
 * const so that text, author and icons keep their own types when taken apart. In the plain rows
 * icons is undefined, and spreading that adds nothing. lengths('name', true) starts with "Small
 * name (2 chars)". useRealName is the same in all six, since the setting behind it holds for the
 * whole screen.
 */
const lengths = (what: string, useRealName?: boolean): Messages =>
	(
		[
			[`Small ${what} (2 chars)`, shortNameAuthor],
			[`Small ${what} with icons`, shortNameAuthor, { ...allIcons, pinned: true }],
			[`Medium ${what} (8 chars)`, mediumNameAuthor],
			[`Medium ${what} with icons`, mediumNameAuthor, { ...allIcons, pinned: true }],
			[`Long ${what} (22 chars) - should truncate`, longNameAuthor],
			[`Long ${what} with icons - timestamp visible`, longNameAuthor, { ...allIcons, pinned: true }]
		] as const
	).map(([msg, author, icons]) => ({ msg, author, useRealName, ...icons }));

/**
 * The two lists differ in the word in their texts and in the setting: left out for usernames,
 * useRealName turns real names off.
 */
export const names = lengths('name', true);
export const usernames = lengths('username');

/**
 * One icon at a time, then two, then the full set with and without a header. The author is added
 * last, so it holds for the whole list.
 */
export const longName: Messages = [
	{ msg: 'this is a normal message' },
	{ msg: 'Edited message', isEdited: true },
	{ msg: 'Translated message', isTranslated: true },
	{ msg: 'Encrypted message', type: E2E_MESSAGE_TYPE },
	{ msg: 'Error message', hasError: true },
	{ msg: 'Message with read receipt', isReadReceiptEnabled: true },
	{ msg: 'Message with read receipt', isReadReceiptEnabled: true, type: E2E_MESSAGE_TYPE },
	{ msg: 'Show all icons ', ...allIcons },
	{ msg: loremSentence, ...allIcons, isHeader: false },
	{ msg: 'small message', ...allIcons, isHeader: false }
].map(message => ({ ...message, author: longNameAuthor }));

export const avatars: Messages = [
	{ msg: 'This message has no avatar.', author: { _id: '', username: 'no.avatar', name: 'No Avatar' } },
	{ msg: "This message uses the user's profile picture as the avatar.", author: defaultAuthor },
	{ msg: 'This message uses a Unicode emoji as the avatar.', author: defaultAuthor, emoji: ':smile:' },
	{
		msg: 'This message uses a custom animated emoji as the avatar.',
		author: defaultAuthor,
		emoji: ':dancefloor:'
	},
	{ msg: 'This message uses a custom static emoji as the avatar.', author: defaultAuthor, emoji: ':spark_ship:' }
];
