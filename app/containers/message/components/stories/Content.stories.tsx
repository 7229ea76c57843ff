/*
 * Shows the content of a message that has plain text and nothing else, to a reader who didn't
 * write it.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { Content as ContentItself } from '../Content';
import { reader, StoryWrapper } from './StoryWrapper';

export default { title: 'Message/Content' } satisfies StoryGroup;

export const Content = () => (
	<StoryWrapper room={{ user: reader }} item={{ msg: 'This is a plain text message' }}>
		<ContentItself />
	</StoryWrapper>
);
