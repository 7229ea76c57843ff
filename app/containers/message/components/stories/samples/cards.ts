/** What links tell about their pages, and the cards of programs. */
import type { Attachment, UrlPreview } from '@/database/models/values';
import { addressOfFile, BOT, DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { collapsedFieldsAttachment, collapsibleTextAttachment, storyDate, withEmoji } from '../fixtures';
import type { StoryInputs } from '../storyMessage';

/**
 * Lists of inputs, one entry for a message. A few small builders and shared constants make the
 * attachments and previews, and the same objects come back in several messages, so change a copy
 * and not the shared one.
 */
type Messages = readonly StoryInputs[];

const PAGES = `${DEMO_WORKSPACE}/pages`;

const productPage: UrlPreview = {
	_id: 0,
	url: `${PAGES}/opening-hours`,
	image: `${DEMO_WORKSPACE}/assets/favicon.svg`,
	title: 'Sorvel: team chat that keeps the words and work close',
	description:
		'Write, call and share files with everybody you work with, on phones, tablets and in the browser. Your workspace stays yours, and so does all it is told.'
};

const searchWords = {
	title: 'Findling',
	description:
		"Search the world's pages, pictures, books, videos and more. Findling has many special features that help you find exactly what you have been looking for today."
};
/**
 * Its _id differs from that of productPage because both previews stand in the first message of
 * links.
 */
const searchPage: UrlPreview = { _id: 1, url: `${PAGES}/night-riding`, ...searchWords };
/**
 * Has no words of its own: linksToPictures shows it once with searchWords spread in and once bare,
 * as a page that tells nothing but its address.
 */
const animation: UrlPreview = { _id: 0, url: `${PAGES}/wheel.gif` };

export const links: Messages = [
	{ urls: [productPage, searchPage] },
	{ msg: withEmoji('Message'), urls: [searchPage] },
	{ urls: [searchPage], isHeader: false }
];

export const linksToPictures: Messages = [{ urls: [{ ...animation, ...searchWords }] }, { urls: [animation] }];

const short = (title: string, value: string) => ({ title, value, short: true });
const shortPair = [short('Field 1', 'Value 1'), short('Field 2', 'Value 2')];
/**
 * An attachment with an author and a time as well as fields, while the ones in coloured carry
 * nothing but a colour and fields.
 */
const fieldBlock = (text: string, fields: Attachment['fields']): Attachment => ({
	author_name: BOT.username,
	ts: storyDate,
	text,
	fields
});

/**
 * The first message has two fields marked short. The second has five without the mark, made from
 * numbers, so 3 gives "Field 3" with "Value 3".
 */
export const customFields: Messages = [
	{ msg: 'Message', attachments: [fieldBlock('Custom fields', shortPair)] },
	{
		msg: 'Message',
		attachments: [
			fieldBlock(
				'Custom fields',
				[1, 2, 3, 4, 5].map(number => ({ title: `Field ${number}`, value: `Value ${number}` }))
			)
		]
	}
];

/**
 * The markdown stands in the values of the fields: a link to the address of searchPage in the
 * first block, bold text in the second.
 */
export const fieldsWithMarkdown: Messages = [
	{
		msg: 'Message',
		attachments: [
			fieldBlock('Custom fields', [short('Field 1', 'Value 1'), short('Field 2', `[Value 2](${searchPage.url})`)]),
			fieldBlock('Custom fields 2', [short('Field 1', 'Value 1'), short('Field 2', '**Value 2**')])
		]
	}
];

/**
 * One message with three attachments that differ in colour alone, as they share the same pair of
 * fields.
 */
export const coloured: Messages = [
	{ attachments: ['red', 'green', 'blue'].map(color => ({ color, fields: shortPair })) }
];

/**
 * The text beside the button varies; the button keeps its label, "Text button", and its msg,
 * "Response message".
 */
const withButton = (text: string): StoryInputs => ({
	attachments: [{ text, actions: [{ type: 'button', text: 'Text button', msg: 'Response message' }] }]
});

export const buttons: Messages = [
	withButton('Test Button'),
	withButton(':avocado: **Message with markdown**\n\n_Some text_\n\nThis is a test')
];

export const thumbnail: Messages = [
	{
		msg: 'this is a thumbnail',
		attachments: [
			{
				text: 'Image text',
				thumb_url: addressOfFile('night-ride.jpg'),
				title: 'Title',
				title_link: 'https://code.example/client/changes/2975'
			}
		]
	}
];

/**
 * The first message takes the attachment as the fixture gives it. The second spreads it into a new
 * object, which leaves the fixture unchanged, and sets collapsed after the spread so that false
 * wins over whatever the fixture says.
 */
const collapsedAndOpen = (msg: string, attachment: Attachment): Messages => [
	{ msg, attachments: [attachment] },
	{ msg, attachments: [{ ...attachment, collapsed: false }] }
];

export const collapsedFields = collapsedAndOpen('Message', collapsedFieldsAttachment);
export const collapsedText = collapsedAndOpen('This is the main message body.', collapsibleTextAttachment);

export const textAndLink: Messages = [
	{
		attachments: [
			{
				title: 'Corvane.Chat',
				title_link: DEMO_WORKSPACE,
				text: 'Corvane.Chat, the best open source chat',
				image_url: addressOfFile('bracket-drafts.png'),
				color: '#764FA5'
			}
		]
	}
];
