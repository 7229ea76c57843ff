/*
 * Shows the line that names the thread a reply belongs to. The message brings its text along in
 * tmsg, and no room is given.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { RepliedThread as RepliedThreadItself } from '../RepliedThread';
import { StoryWrapper } from './StoryWrapper';

export default { title: 'Message/RepliedThread' } satisfies StoryGroup;

const item = { msg: 'Thread reply body', tmid: 'thread-1', tmsg: 'Original thread message' };

export const RepliedThread = () => (
	<StoryWrapper item={item}>
		<RepliedThreadItself isHeader />
	</StoryWrapper>
);
