/*
 * Shows the mark of a message that couldn't be sent, and the same mark for one that was. Both
 * rooms have the handler, so the difference comes from the status and not from the room.
 */
import { messagesStatus } from '@/services/messages/status';
import type { StoryGroup } from '@/stories/storyFile';
import { MessageError as ErrorMark } from '../../RightIcons';
import { nothing, StoryWrapper } from '../StoryWrapper';

export default { title: 'Message/RightIcons/MessageError' } satisfies StoryGroup;

const room = { errorActionsShow: nothing };

export const MessageError = () => (
	<StoryWrapper room={room} item={{ msg: 'Message that failed to send', status: messagesStatus.ERROR }}>
		<ErrorMark />
	</StoryWrapper>
);

export const MessageErrorHidden = () => (
	<StoryWrapper room={room} item={{ msg: 'Message that sent fine', status: messagesStatus.SENT }}>
		<ErrorMark />
	</StoryWrapper>
);
