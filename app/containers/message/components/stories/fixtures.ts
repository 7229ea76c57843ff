/** People, texts and attachments that the stories of messages share. */
import { createMessageActionStore } from '@/containers/room/messageActionStore';
import type { CustomEmoji } from '@/store/types';

/**
 * One user name is shared by the reader, the default author and the editor, whose ids all differ.
 * Code that compares names takes them for one person, code that compares ids for three.
 */
export const FIXTURE_USERNAME = 'petra.lindt';

/** The reader. */
export const storyRoomUser = { id: 'k7Qw2ZpXn4TbR9sLd', username: FIXTURE_USERNAME, token: 'abc' };

/** Goes by the reader's user name, but isn't the reader. */
export const defaultAuthor = { _id: 'userid', username: FIXTURE_USERNAME };
export const otherUser = { _id: 'other-user', username: 'other.user', name: 'Other User' };
export const editedByUser = { _id: 'edited-by', username: FIXTURE_USERNAME };

export const shortNameAuthor = { _id: 'userid1', username: 'jd', name: 'JD' };
export const mediumNameAuthor = { _id: 'userid2', username: 'jane.doe', name: 'Jane Doe' };
/**
 * The user name comes to 115 characters, 23 repeated five times, with no space at which a line
 * could break.
 */
export const longNameAuthor = {
	_id: 'userid3',
	username: 'janedoeverylongusername'.repeat(5),
	name: 'Jane Doe With An Extremely Long Display Name That Should Definitely Be Truncated In Any Reasonable User Interface Layout'
};

/**
 * Months count from zero, so this is 10 November 2017. It is 10:00 in the device's own time zone,
 * whichever that is.
 */
export const storyDate = new Date(2017, 10, 10, 10, 0, 0);

export const loremSentence =
	'Lorem ipsum dolor sit amet, consectetur adipiscing elit, sed do eiusmod tempor incididunt ut labore et dolore magna aliqua.';

export const collapsedFieldsAttachment = {
	collapsed: true,
	title: 'Title collapsed',
	fields: [
		{ title: 'Field 1', value: 'Value 1' },
		{ title: 'Field 2', value: 'Value 2' }
	]
};

/**
 * Has a text, a description and both short and long fields, so that each can be looked for outside
 * of the collapsed block.
 */
export const collapsibleTextAttachment = {
	collapsed: true,
	title: 'Collapsed attachment block',
	text: 'This attachment text should NOT appear as plain text above the message or duplicate before the block.',
	description: 'Attachment description that might also leak as duplicate plain text.',
	color: '#2c3e50',
	fields: [
		{ title: 'Field 1', value: 'Value 1', short: true },
		{ title: 'Field 2', value: 'Value 2', short: true },
		{
			title: 'Long field',
			value: 'This field value could also contribute to duplicate text when expanded.',
			short: false
		}
	]
};

/**
 * Starts out editing the message with this id; no action has to be dispatched first.
 */
export const editingActionStore = createMessageActionStore({ kind: 'edit', messageId: 'editing-message' });

/** What the workspace of the stories of messages has of its own: an animated one and two that stand still. */
export const storyEmojis: Record<string, CustomEmoji> = {
	dancefloor: { name: 'dancefloor', extension: 'gif' },
	spark_ship: { name: 'spark_ship', extension: 'png' },
	comet_ship: { name: 'comet_ship', extension: 'png' }
};

/**
 * Turns 'Hi' into 'Hi :comet_ship:', which is one of the storyEmojis above.
 */
export const withEmoji = (text: string): string => `${text} :comet_ship:`;
