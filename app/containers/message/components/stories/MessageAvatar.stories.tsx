/*
 * Shows the avatar of a message. The store has a workspace selected before the first render, since
 * the one that StoryWrapper falls back to has none.
 */
import { selectServerRequest } from '@/store/actions/server';
import { DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { createMockedStore } from '@/stories/mockedStore';
import type { StoryGroup } from '@/stories/storyFile';
import { MessageAvatar as MessageAvatarItself } from '../MessageAvatar';
import { reader, StoryWrapper } from './StoryWrapper';

export default { title: 'Message/MessageAvatar' } satisfies StoryGroup;

const store = createMockedStore();
store.dispatch(selectServerRequest(DEMO_WORKSPACE, '7.0.0'));

export const MessageAvatar = () => (
	<StoryWrapper store={store} room={{ user: reader }} item={{ msg: 'Message' }}>
		<MessageAvatarItself />
	</StoryWrapper>
);
