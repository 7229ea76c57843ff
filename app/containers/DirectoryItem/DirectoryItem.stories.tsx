/*
 * Shows the directory row in the catalogue with different sets of props. The stories go through a
 * local wrapper that fills in the required ones, so each names little beyond what it is about.
 */
import type { ComponentProps } from 'react';
import { ScrollView } from 'react-native';
import { InTheme } from '@/stories/InTheme';
import type { StoryGroup } from '@/stories/storyFile';
import { DirectoryItem as RowItself } from '.';

export default {
	title: 'DirectoryItem',
	decorators: [
		Story => (
			<ScrollView>
				<Story />
			</ScrollView>
		)
	]
} satisfies StoryGroup;

/**
 * The story's props are spread last and so win over the defaults, as `type` does in
 * `DirectMessage`.
 */
const DirectoryItem = (props: Partial<ComponentProps<typeof RowItself>>) => (
	<RowItself type='c' onPress={() => {}} {...props} />
);

export const Default = () => (
	<DirectoryItem title='General' description='A public room' avatar='G' testID='directory-item' />
);

export const WithRightLabel = () => (
	<DirectoryItem
		title='General'
		description='Room with label'
		avatar='G'
		rightLabel='123 members'
		testID='directory-item-label'
	/>
);

/**
 * The title is held to one line and may shrink, so it is cut short while the label stays in sight.
 */
export const LongRoomName = () => (
	<DirectoryItem
		title='This is a very very very very very very very long room name that should be truncated'
		description='Long name test'
		avatar='L'
		rightLabel='9999 members'
		testID='directory-item-long'
	/>
);

export const WithoutDescription = () => (
	<DirectoryItem title='No description room' avatar='N' testID='directory-item-no-desc' />
);

/**
 * A direct conversation gets no room icon before its title.
 */
export const DirectMessage = () => (
	<DirectoryItem title='Petra Lindt' description='Hey there!' avatar='P' type='d' testID='directory-item-dm' />
);

export const TeamMain = () => (
	<DirectoryItem
		title='Engineering Team'
		description='Main team room'
		avatar='E'
		teamMain
		testID='directory-item-team'
	/>
);

/**
 * The least the row is given here: it has no picture name, description or label, yet keeps its
 * minimum height.
 */
export const OnlyTitle = () => <DirectoryItem title='Just a title' testID='directory-item-title' />;

/**
 * The style lands on the inner row, so its colour covers the theme's background on the touch area
 * around it.
 */
export const CustomStyle = () => (
	// The texts of the other themes can't be read on this colour.
	<InTheme theme='light'>
		<DirectoryItem
			title='Styled Room'
			description='Custom style applied'
			avatar='S'
			style={{ backgroundColor: '#e0e0e0' }}
			testID='directory-item-style'
		/>
	</InTheme>
);
