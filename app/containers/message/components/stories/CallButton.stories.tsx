/*
 * Shows the call button by itself, in a room whose only entry is a handler that does nothing.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { CallButton as CallButtonItself } from '../buttons';
import { nothing, StoryWrapper } from './StoryWrapper';

export default { title: 'Message/CallButton' } satisfies StoryGroup;

export const CallButton = () => (
	<StoryWrapper room={{ handleEnterCall: nothing }} item={{ msg: '' }}>
		<CallButtonItself />
	</StoryWrapper>
);
