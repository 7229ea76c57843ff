/*
 * Shows the broadcast button under a message of somebody else and under one of the reader. Both
 * stories share the room; what tells them apart is whether the author's id equals the room user's
 * 'reader-id'.
 */
import { BOT } from '@/stories/demoWorkspace';
import type { StoryGroup } from '@/stories/storyFile';
import { Broadcast as BroadcastButton } from '../buttons';
import { nothing, StoryWrapper } from './StoryWrapper';

export default { title: 'Message/Broadcast' } satisfies StoryGroup;

const room = { broadcast: true, user: { id: 'reader-id', username: BOT.username }, replyBroadcast: nothing };

export const Broadcast = () => (
	<StoryWrapper room={room} item={{ msg: 'Broadcast message', u: { _id: 'author-id', username: 'other.user' } }}>
		<BroadcastButton />
	</StoryWrapper>
);

/** Nobody answers themselves. */
export const BroadcastOwn = () => (
	<StoryWrapper room={room} item={{ msg: 'Broadcast message', u: { _id: 'reader-id', username: BOT.username } }}>
		<BroadcastButton />
	</StoryWrapper>
);
