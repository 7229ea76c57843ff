/*
 * Shows the author's line with the time. The author takes everything from BOT, where the wrapper's
 * default takes just the user name.
 */
import { BOT } from '@/stories/demoWorkspace';
import type { StoryGroup } from '@/stories/storyFile';
import { User as UserItself } from '../User';
import { reader, StoryWrapper } from './StoryWrapper';

export default { title: 'Message/User' } satisfies StoryGroup;

const item = { msg: 'Message', ts: new Date('2024-01-01T10:20:00.000Z'), u: { _id: 'author-id', ...BOT } };

export const User = () => (
	<StoryWrapper room={{ user: reader, timeFormat: 'LT' }} item={item}>
		<UserItself />
	</StoryWrapper>
);
