/*
 * Shows the discussion part of a message from a fixed count and a fixed last date, so its data is
 * the same on every run.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { Discussion as DiscussionItself } from '../Discussion';
import { nothing, reader, StoryWrapper } from './StoryWrapper';

export default { title: 'Message/Discussion' } satisfies StoryGroup;

const item = {
	msg: 'Discussion topic message',
	drid: 'discussion-id',
	dcount: 5,
	dlm: new Date('2024-01-01T10:20:00.000Z')
};

export const Discussion = () => (
	<StoryWrapper room={{ user: reader, onDiscussionPress: nothing }} item={item}>
		<DiscussionItself />
	</StoryWrapper>
);
