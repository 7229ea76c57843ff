/*
 * Shows the thread part of a parent message, seen from outside the thread. The count of three
 * agrees with the three ids in replies; change both together.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { Thread as ThreadItself } from '../Thread';
import { nothing, reader, StoryWrapper } from './StoryWrapper';

export default { title: 'Message/Thread' } satisfies StoryGroup;

const room = { user: reader, onThreadPress: nothing, toggleFollowThread: nothing, isThreadRoom: false };

const item = {
	msg: 'Thread parent message',
	tcount: 3,
	tlm: new Date('2024-01-01T10:20:00.000Z'),
	replies: ['user-1', 'user-2', 'user-3']
};

export const Thread = () => (
	<StoryWrapper room={room} item={item}>
		<ThreadItself />
	</StoryWrapper>
);
