/*
 * Shows the block of access attributes in the light, dark and black themes. Each story draws it
 * for a team's main room with one attribute and for another room with two.
 */
import { ScrollView, View } from 'react-native';
import { InTheme } from '@/stories/InTheme';
import type { StoryGroup } from '@/stories/storyFile';
import { type ThemeName, themes } from '@/theme/colors';
import { RoomInfoABAC } from './RoomInfoABAC';

export default {
	title: 'RoomInfoView/RoomInfoABAC',
	component: RoomInfoABAC,
	decorators: [
		Story => (
			<ScrollView>
				<Story />
			</ScrollView>
		)
	]
} satisfies StoryGroup;

const sensitivity = { key: 'Chat sensitivity', values: ['Classified', 'Top Secret'] };
/**
 * Ten values, "Value 1" to "Value 10", so that the tags have more to lay out than one short line.
 */
const long = { key: 'Attribute', values: Array.from({ length: 10 }, (_, index) => `Value ${index + 1}`) };

const Blocks = ({ theme }: { theme: ThemeName }) => (
	<InTheme theme={theme}>
		<View style={{ backgroundColor: themes[theme].surfaceRoom }}>
			<RoomInfoABAC abacAttributes={[sensitivity]} teamMain />
			<RoomInfoABAC abacAttributes={[long, sensitivity]} />
		</View>
	</InTheme>
);

export const Light = () => <Blocks theme='light' />;
export const Dark = () => <Blocks theme='dark' />;
export const Black = () => <Blocks theme='black' />;
