/** What leads to a thread or a discussion, and what was written there. */
import type { Attachment } from '@/database/models/values';
import { loremSentence, storyDate, withEmoji } from '../fixtures';
import type { StoryInputs } from '../storyMessage';

/**
 * Lists of inputs, one entry for a message. A reply has tmid, with tmsg for the text it answers;
 * the message that starts a thread has tcount and tlm instead, and a discussion has dcount and
 * dlm.
 */
type Messages = readonly StoryInputs[];

const UPLOAD = '/file-upload/c4wcNhrbXJLBvAJtN';

const audio = (description: string): Attachment => ({
	title: 'This is a title',
	description,
	audio_url: `${UPLOAD}/1535569819516.aac`
});
/**
 * The name is both the title and the end of the link.
 */
const file = (title: string): Attachment => ({ title, title_link: `${UPLOAD}/${title}` });

const firstMessage: StoryInputs = { msg: 'How are you?', tcount: 1, tlm: storyDate };

/**
 * The first message stays outside the map, as it starts the thread and must not get a tmid. The
 * replies are marked isThreadReply, so the message before each is by another user and outside the
 * thread.
 */
export const thread: Messages = [
	firstMessage,
	...[
		{ msg: "I'm fine!", tmsg: 'How are you?' },
		{ msg: "I'm fine!", tmsg: 'Thread with emoji :) :joy:' },
		{ msg: "I'm fine!", tmsg: loremSentence },
		{ msg: loremSentence, tmsg: 'How are you?' },
		{ msg: loremSentence, tmsg: loremSentence },
		{ tmsg: 'Thread with attachment', attachments: [audio(withEmoji('This is a description'))] },
		{
			tmsg: 'Thread with image attachment',
			attachments: [{ title: 'example.png', image_url: `${UPLOAD}/example.png` }]
		},
		{ tmsg: 'Thread with file attachment', attachments: [file('presentation.pptx')] },
		{
			tmsg: 'Thread with multiple attachments',
			attachments: [file('first-file.pdf'), file('second-file.pdf')]
		}
	].map(reply => ({ ...reply, tmid: '1', isThreadReply: true }))
];

/**
 * Replies with neither tmsg nor isThreadReply: no previous message is made up for them.
 */
const further: Messages = [
	{ msg: loremSentence, tmid: '1' },
	{ attachments: [audio('This is a description')], tmid: '1' }
];

export const repliesAfterButton: Messages = [firstMessage, { msg: "I'm fine!", tmid: '1' }, ...further];

/**
 * Starts with a reply that quotes its thread, where the list above starts with the message that
 * the thread hangs on.
 */
export const repliesAfterReply: Messages = [
	{ msg: "I'm fine!", tmid: '1', tmsg: 'How are you?', isThreadReply: true },
	{ msg: 'Cool!', tmid: '1' },
	...further
];

/**
 * The first has null and not undefined because buildMessage drops undefined fields but keeps null
 * ones.
 */
export const discussions: Messages = [
	{ dcount: null, dlm: null, msg: 'This is a discussion' },
	{ dcount: 1, dlm: storyDate, msg: 'This is a discussion' },
	{ dcount: 10, dlm: storyDate, msg: loremSentence },
	{ dcount: 1000, dlm: storyDate, msg: 'This is a discussion' }
].map(message => ({ ...message, type: 'discussion-created', drid: 'aisduhasidhs' }));
