import { View } from 'react-native';
import type { StoryGroup } from '@/stories/storyFile';
import { withCallRights } from '@/stories/voiceCall';
import { storyRoom } from '../storyRoom';
import { CallSection } from './CallSection';

export default {
	title: 'RoomActionsView/CallSection',
	component: CallSection,
	decorators: [withCallRights]
} satisfies StoryGroup;

/** Only voice calls are offered: whether the room may have conferences is known once it is stored. */
const Section = ({ disabled }: { disabled: boolean }) => (
	<View style={{ padding: 24, minHeight: 200 }}>
		<CallSection rid={storyRoom.rid} disabled={disabled} itsMe={false} />
	</View>
);

export const Default = () => <Section disabled={false} />;
export const Disabled = () => <Section disabled />;
