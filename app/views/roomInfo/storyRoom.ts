import { SubscriptionType } from '@/store/enums';
import { ALMA } from '@/stories/people';

/** A direct message of the user whom stories have. */
export const storyRoom = {
	rid: 'room1',
	id: 'room1',
	t: SubscriptionType.DIRECT,
	name: ALMA.username,
	fname: ALMA.name,
	uids: ['abc', 'user123'],
	open: true
};
