/*
 * Shows the mark of a translated message, and the same mark where neither the room nor the message
 * asks for translation. The reader isn't the author in either story.
 */
import { BOT } from '@/stories/demoWorkspace';
import type { StoryGroup } from '@/stories/storyFile';
import { Translated as TranslatedMark } from '../../RightIcons';
import { StoryWrapper } from '../StoryWrapper';

export default { title: 'Message/RightIcons/Translated' } satisfies StoryGroup;

const user = { id: 'reader-id', username: BOT.username };
const original = { msg: 'Original message', u: { _id: 'author-id', username: 'other.user' } };
/**
 * The language is the one that Translated sets for the room; change both together.
 */
const translations = [{ _id: 'translation-1', language: 'en', value: 'Translated text' }];

export const Translated = () => (
	<StoryWrapper
		room={{ user, autoTranslateRoom: true, autoTranslateLanguage: 'en' }}
		item={{ ...original, autoTranslate: true, translations }}
	>
		<TranslatedMark />
	</StoryWrapper>
);

export const TranslatedHidden = () => (
	<StoryWrapper room={{ user }} item={original}>
		<TranslatedMark />
	</StoryWrapper>
);
