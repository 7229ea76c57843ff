/*
 * Shows a person's picture twice, without and with a handler for editing it, which is the only
 * difference between the two stories.
 */
import { View } from 'react-native';
import { SubscriptionType } from '@/store/enums';
import { ALMA } from '@/stories/people';
import type { StoryGroup } from '@/stories/storyFile';
import { RoomInfoViewAvatar } from './RoomInfoViewAvatar';

export default { title: 'RoomInfoView/RoomInfoViewAvatar', component: RoomInfoViewAvatar } satisfies StoryGroup;

const Picture = ({ handleEditAvatar }: { handleEditAvatar?: () => void }) => (
	<View style={{ padding: 24, minHeight: 200, alignItems: 'center' }}>
		<RoomInfoViewAvatar
			type={SubscriptionType.DIRECT}
			username={ALMA.username}
			rid='rid1'
			handleEditAvatar={handleEditAvatar}
		/>
	</View>
);

export const Default = () => <Picture />;
export const WithEdit = () => <Picture handleEditAvatar={() => {}} />;
