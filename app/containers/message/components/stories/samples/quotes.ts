/** Messages that quote others, and what those have attached. */
import type { Attachment } from '@/database/models/values';
import { addressOfFile, BOT, DEMO_WORKSPACE, pathOfFile } from '@/stories/demoWorkspace';
import { storyDate, withEmoji } from '../fixtures';
import type { StoryInputs } from '../storyMessage';
import { namedFile } from './media';

/**
 * Lists of inputs, one entry for a message. A quote is an attachment with an author, and what the
 * quoted message had attached lies in its own attachments, so the builders here wrap one
 * attachment in another. Lists for the large font reuse the same messages.
 */
type Messages = readonly StoryInputs[];

const byBot = { author_name: BOT.username, ts: storyDate };
const picture = addressOfFile('bracket-drafts.png');

/**
 * Two levels: the quote by the bot, and within it the picture with its description.
 */
const aroundPicture = (description: string): Attachment => ({
	author_name: BOT.username,
	text: '',
	attachments: [{ ...byBot, description, image_url: picture }]
});

/**
 * The long name comes after the spread and so replaces that of the bot, while the time stays.
 */
const withLongName: StoryInputs = {
	msg: "I'm fine!",
	attachments: [{ ...byBot, author_name: "I'm a very long long title and I'll break", text: 'How are you?' }]
};
const question: Attachment = { ...byBot, text: withEmoji('How are you?') };
const withPictures: Messages = [
	{ msg: 'Looks cool!', attachments: [aroundPicture('What you think about this one?')] },
	{ msg: 'Yes, I am', attachments: [aroundPicture('Are you ready to :dancefloor:?')] }
];

export const replies: Messages = [
	withLongName,
	{
		msg: "I'm fine!",
		attachments: [question, { ...question, description: 'Reply attachment can have a description' }]
	},
	...withPictures
];

export const repliesLargeFont: Messages = [
	withLongName,
	{ msg: "I'm fine!", attachments: [question] },
	...withPictures
];

/**
 * Takes whatever namedFile takes, so a change to its parameters carries over.
 * fileByBot('script.sh', 'xyz789') has the title "script.sh", the link
 * "/file-upload/xyz789/script.sh", and the author and time of the bot.
 */
const fileByBot = (...file: Parameters<typeof namedFile>): Attachment => ({ ...byBot, ...namedFile(...file) });

export const repliesWithFiles: Messages = [
	{ msg: 'Here is the file', attachments: [fileByBot('script.sh', 'xyz789')] },
	{
		msg: 'Got it!',
		attachments: [fileByBot('config.yaml', 'abc123', 'This is a configuration file with **important** settings')]
	},
	{ msg: 'Multiple files', attachments: [fileByBot('index.ts', 'def456'), fileByBot('styles.css', 'ghi789')] }
];

/**
 * Another author than the bot, so the inner level can be told from the one around it.
 */
const byUser = { author_name: 'user', ts: storyDate };

/**
 * Wraps an attachment in a quote by the bot. With the link 'msg-id' the quote gets a message_link
 * that ends in "/group/msg-id"; without one the spread adds nothing and the key is absent.
 */
const around = (inner: Attachment, link?: string): Attachment => ({
	...byBot,
	text: '',
	...(link && { message_link: `${DEMO_WORKSPACE}/group/${link}` }),
	attachments: [inner]
});

const innerFile: Attachment = { ...byUser, ...namedFile('document.pdf', 'abc') };

/**
 * Shared by both sizes. The last message has three levels: a quote linked to msg-id, in it one
 * linked to msg-id-2, and in that the file by the user.
 */
const forwarded: Messages = [
	{
		msg: 'Forwarded message with nested audio',
		attachments: [around({ ...byUser, title: 'audio.mp3', audio_url: pathOfFile('voice.mp3') })]
	},
	{
		msg: 'Forwarded message with nested video',
		attachments: [around({ ...byUser, title: 'video.mp4', video_url: pathOfFile('beam-test.mp4') })]
	},
	{
		msg: 'Message forwarded twice with file inside',
		attachments: [around(around(innerFile, 'msg-id-2'), 'msg-id')]
	}
];

export const nestedReplies: Messages = [
	{ msg: 'Forwarded message with file inside', attachments: [around(innerFile, 'msg-id')] },
	{
		msg: 'Forwarded message with nested image',
		attachments: [around({ ...byUser, description: 'Nested image from forwarded message', image_url: picture })]
	},
	...forwarded
];

export const repliesWithFilesLargeFont: Messages = [...repliesWithFiles, ...forwarded];
