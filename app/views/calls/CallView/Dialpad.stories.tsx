/*
 * Shows the dialpad in the layouts of a phone and a tablet, both empty and with digits entered.
 * The digits come from the call store, which a decorator fills, so the stories with a value need
 * no props for it.
 */
import { View } from 'react-native';
import { Dialpad } from '@/containers/Dialpad';
import { AtLeast } from '@/stories/AtLeast';
import { fixedLayout } from '@/stories/fixedLayout';
import type { Story, StoryGroup } from '@/stories/storyFile';
import { withVoiceCall } from '@/stories/voiceCall';
import { ResponsiveLayoutContext } from '@/theme/responsiveLayout';

export default {
	title: 'CallView/Dialpad',
	component: Dialpad,
	decorators: [withVoiceCall()]
} satisfies StoryGroup;

const phone = fixedLayout(1, 350, 800);
const tablet = fixedLayout(1, 800, 800);

/**
 * At most 500 wide, and less where the screen is narrower.
 */
const OnPhone = () => (
	<ResponsiveLayoutContext.Provider value={phone}>
		<View style={{ width: 500, maxWidth: '100%', padding: 24 }}>
			<Dialpad testID='dialpad' />
		</View>
	</ResponsiveLayoutContext.Provider>
);

/**
 * The width is fixed here, and the padding of 24 on both sides leaves 652 for the keys.
 */
const OnTablet = () => (
	<ResponsiveLayoutContext.Provider value={tablet}>
		<AtLeast width={700}>
			<View style={{ width: 700, padding: 24 }}>
				<Dialpad testID='dialpad' />
			</View>
		</AtLeast>
	</ResponsiveLayoutContext.Provider>
);

export const Default = () => <OnPhone />;
export const WithValue: Story = { render: OnPhone, decorators: [withVoiceCall({ dialpadValue: '123' })] };
export const TabletLandscape = () => <OnTablet />;

export const TabletLandscapeWithValue: Story = {
	render: OnTablet,
	decorators: [withVoiceCall({ dialpadValue: '1234' })]
};
