/*
 * Shows two reactions under a message. The room's user is among those who chose the first but not
 * the second, so both cases stand side by side. The handlers do nothing.
 */
import { BOT } from '@/stories/demoWorkspace';
import type { StoryGroup } from '@/stories/storyFile';
import { Reactions as ReactionsItself } from '../Reactions';
import { nothing, StoryWrapper } from './StoryWrapper';

export default { title: 'Message/Reactions' } satisfies StoryGroup;

const room = {
	user: { id: 'reader-id', username: BOT.username },
	onReactionPress: nothing,
	onReactionLongPress: nothing,
	reactionInit: nothing
};

const item = {
	msg: 'Message with reactions',
	reactions: [
		{ _id: 'joy', emoji: ':joy:', usernames: [BOT.username, 'petra.lindt'] },
		{ _id: 'heart', emoji: ':heart:', usernames: ['petra.lindt'] }
	]
};

export const Reactions = () => (
	<StoryWrapper room={room} item={item}>
		<ReactionsItself />
	</StoryWrapper>
);
