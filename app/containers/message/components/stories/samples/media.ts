/** Pictures, videos, sounds and files. */
import type { Attachment } from '@/database/models/values';
import { pathOfFile } from '@/stories/demoWorkspace';
import { withEmoji } from '../fixtures';
import type { StoryInputs } from '../storyMessage';
import { inlinePicture } from './inlinePicture';

/**
 * Lists of inputs, one entry for a message. The builders below give an attachment its title and
 * file, and the lists vary what is around it: a description or none, text in the message, one or
 * several attachments, a header or none. The LargeFont lists are shorter or different choices from
 * the same parts.
 */
type Messages = readonly StoryInputs[];

const title = 'This is a title';
const plainDescription = 'This is a description';
/**
 * The same sentence after withEmoji; the plain one stays for the entries that need no emoji.
 */
const description = withEmoji(plainDescription);

/**
 * Without an argument the description is undefined, which is how the lists get a picture with a
 * title alone. The builders for video and audio do the same.
 */
const image = (text?: string): Attachment => ({
	title,
	description: text,
	image_url: pathOfFile('night-ride.jpg')
});
const video = (text?: string): Attachment => ({ title, description: text, video_url: pathOfFile('beam-test.mp4') });
const audio = (text?: string): Attachment => ({ title, description: text, audio_url: pathOfFile('voice.mp3') });

/**
 * Takes its image_url from inlinePicture and not from pathOfFile like the pictures above.
 */
const inlineImage: Attachment = {
	title: 'Base64 Attachment',
	description: withEmoji('This is a description for Base64 Attachment'),
	image_url: inlinePicture
};

/**
 * The second message has text of its own as well as descriptions on two of its three pictures, so
 * the two kinds of text can be told apart.
 */
export const images: Messages = [
	{ attachments: [image(description)] },
	{ msg: 'Message, not description', attachments: [image(description), image(description), image()] },
	{ msg: 'multi file', attachments: [image(), image()] },
	{ attachments: [inlineImage] }
];

export const imagesLargeFont: Messages = [
	{ attachments: [image(plainDescription)] },
	{ attachments: [image('Header false')], isHeader: false },
	{ msg: 'multi file', attachments: [image(), image()] },
	{ attachments: [inlineImage] }
];

export const videos: Messages = [
	{ attachments: [video(description)] },
	{ attachments: [video('Header false')], isHeader: false },
	{ msg: 'multi file', attachments: [video(), video()] }
];

export const videosLargeFont: Messages = [
	{ attachments: [video(description)] },
	{ attachments: [video()] },
	{ msg: 'multi file', attachments: [video(), video()] }
];

export const sounds: Messages = [
	{ attachments: [audio(description)] },
	{ attachments: [audio('Header false')], isHeader: false },
	{ msg: 'multi file', attachments: [audio(), audio()], isHeader: false },
	{ attachments: [audio(), audio(description), audio()], isHeader: false }
];

/**
 * The text message without a header stands between the sounds, so a sound also follows plain text.
 */
export const soundsLargeFont: Messages = [
	{ attachments: [audio(description)] },
	{ msg: 'First message', isHeader: false },
	{ attachments: [audio(plainDescription)], isHeader: false },
	{ attachments: [audio()], isHeader: false },
	{ msg: 'multi file', attachments: [audio(), audio(description), audio()], isHeader: false }
];

/**
 * Has neither title nor title_link, unlike what namedFile makes: the name of the file is in text.
 */
const fileWithoutLink: Attachment = { text: 'File.pdf', description };

export const files: Messages = [
	{ attachments: [fileWithoutLink] },
	{ attachments: [fileWithoutLink, fileWithoutLink], isHeader: false }
];

export const filesLargeFont: Messages = [
	{ attachments: [fileWithoutLink] },
	{ attachments: [fileWithoutLink], isHeader: false }
];

/** A file as somebody has uploaded it. */
export const namedFile = (name: string, uploadId: string, text?: string): Attachment => ({
	type: 'file',
	title: name,
	title_link: `/file-upload/${uploadId}/${name}`,
	text
});

/**
 * The names end in different extensions. The first gets the link "/file-upload/abc123/test.py";
 * namedFile puts the name in as it is, so a name with special characters would reach the link
 * unescaped.
 */
export const filesWithNames: Messages = [
	{ msg: 'Check out this Python script', attachments: [namedFile('test.py', 'abc123')] },
	{ msg: 'TypeScript component', attachments: [namedFile('Component.tsx', 'def456')] },
	{ msg: 'Configuration file', attachments: [namedFile('config.json', 'ghi789')] },
	{
		msg: 'File with description',
		attachments: [namedFile('main.go', 'jkl012', 'This is the **main** entry point for the application')]
	},
	{ attachments: [namedFile('document.pdf', 'mno345'), namedFile('image.png', 'pqr678')], isHeader: false }
];

/**
 * Takes over the whole list above, so a message added there shows up here too.
 */
export const filesWithNamesLargeFont: Messages = [
	...filesWithNames,
	{ msg: 'multi file', attachments: [{ text: 'File.pdf' }, { text: 'File.pdf' }] }
];
