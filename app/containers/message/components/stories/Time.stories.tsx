/*
 * Shows the time of a message, with the format taken from the room and the date from the message.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { MessageTime } from '../MessageTime';
import { StoryWrapper } from './StoryWrapper';

export default { title: 'Message/Time' } satisfies StoryGroup;

export const Time = () => (
	<StoryWrapper room={{ timeFormat: 'LT' }} item={{ msg: '', ts: new Date('2024-01-01T10:20:00.000Z') }}>
		<MessageTime />
	</StoryWrapper>
);
