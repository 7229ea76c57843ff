/*
 * Shows the titles of seven people, one below the other, each with another presence. The presences
 * are put into the mocked store, where the component finds them by user id.
 */
import { ScrollView, View } from 'react-native';
import { setActiveUsers } from '@/store/actions/activeUsers';
import { connectSuccess } from '@/store/actions/connect';
import { mockedStore } from '@/stories/mockedStore';
import { ALAN, ALMA } from '@/stories/people';
import type { StoryGroup } from '@/stories/storyFile';
import { withState } from '@/stories/withState';
import { storyRoom } from '../storyRoom';
import { RoomInfoViewTitle } from './RoomInfoViewTitle';

export default { title: 'RoomInfoView/RoomInfoViewTitle', component: RoomInfoViewTitle } satisfies StoryGroup;

const HOUR = 3_600_000;
/**
 * Worked out when the presence is told and not at import, so the expiry is an hour ahead of that
 * moment.
 */
const inAnHour = () => new Date(Date.now() + HOUR).toISOString();

/**
 * The keys have to match those given to `setActiveUsers`, because the id is all that joins a
 * person to a presence.
 */
const people = {
	user1: ALMA,
	user2: ALMA,
	user3: ALMA,
	user4: ALMA,
	user5: ALMA,
	user6: ALMA,
	user7: ALAN
};

/** Nobody's presence is known without a connection. */
function tellPresence(): void {
	mockedStore.dispatch(connectSuccess());
	mockedStore.dispatch(
		setActiveUsers({
			user1: { status: 'online' },
			user2: { status: 'away' },
			user3: { status: 'busy' },
			user4: { status: 'offline' },
			user5: { status: 'online', statusText: 'In a meeting' },
			user6: { status: 'online', statusText: 'In a meeting', statusExpiresAt: inAnHour() },
			user7: { status: 'busy', statusText: 'On call' }
		})
	);
}

/**
 * Together they cover four statuses, with and without a text, and one text that expires.
 */
export const DM_Status = {
	render: () => (
		<ScrollView>
			{Object.entries(people).map(([userId, user]) => (
				<View key={userId} style={{ padding: 24 }}>
					<RoomInfoViewTitle isDirect room={storyRoom} user={user} userId={userId} />
				</View>
			))}
		</ScrollView>
	),
	decorators: [withState(tellPresence)]
};
