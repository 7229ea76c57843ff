/*
 * Shows the row for unloaded messages in its different kinds, alone and between messages in three
 * themes. A wrapper fills in the required props, so each example names only what differs. The
 * first story signs in to the mocked store, because the row loads by itself only with a connection
 * and a login; the themed ones leave automatic loading off.
 */
import type { ComponentProps } from 'react';
import { ScrollView } from 'react-native';
import { Message } from '@/containers/message/components/stories/storyMessage';
import { MessageTypeLoad } from '@/services/messages/history/loaderRows';
import { connectSuccess } from '@/store/actions/connect';
import { loginSuccess } from '@/store/actions/login';
import { BOT } from '@/stories/demoWorkspace';
import { InTheme } from '@/stories/InTheme';
import { longText } from '@/stories/longText';
import { mockedStore } from '@/stories/mockedStore';
import type { Story, StoryGroup } from '@/stories/storyFile';
import { withState } from '@/stories/withState';
import { type ThemeName, themes } from '@/theme/colors';
import { LoadMore as RowItself } from './LoadMore';

export default { title: 'RoomView/LoadMore' } satisfies StoryGroup;

/**
 * The given props are spread last and so win over the defaults. Without a type the row is of the
 * kind MORE.
 */
const LoadMore = (props: Partial<ComponentProps<typeof RowItself>>) => (
	<RowItself
		rid='rid'
		t='c'
		loaderId='loaderId'
		type={MessageTypeLoad.MORE}
		runOnRender={false}
		showUnreadSeparator={false}
		{...props}
	/>
);

/** Nothing loads by itself before. */
function signIn(): void {
	// Both actions are needed: the row checks the connection and the login separately.
	mockedStore.dispatch(connectSuccess());
	mockedStore.dispatch(loginSuccess({ id: 'abc', token: 'token', ...BOT }));
}

/**
 * Each row has its own loaderId, because the row looks up its loading state by it; with a shared
 * one they would all spin together. Only '2' asks to load by itself.
 */
export const Basic: Story = {
	render: () => (
		<>
			<LoadMore loaderId='1' />
			<LoadMore loaderId='2' runOnRender />
			<LoadMore loaderId='3' type={MessageTypeLoad.PREVIOUS_CHUNK} />
			<LoadMore loaderId='4' type={MessageTypeLoad.NEXT_CHUNK} />
		</>
	),
	decorators: [withState(signIn)]
};

/**
 * Takes the background straight from the colour table, since this component stands outside the
 * InTheme it renders and can't read that theme from context.
 */
const ThemeStory = ({ theme }: { theme: ThemeName }) => (
	<InTheme theme={theme}>
		<ScrollView style={{ backgroundColor: themes[theme].surfaceRoom }}>
			<LoadMore loaderId='5' type={MessageTypeLoad.PREVIOUS_CHUNK} />
			<Message msg='Hey!' />
			<Message msg={longText} isHeader={false} />
			<Message msg='Older message' isHeader={false} />
			<LoadMore loaderId='6' type={MessageTypeLoad.NEXT_CHUNK} />
			<LoadMore loaderId='7' type={MessageTypeLoad.MORE} />
			<Message msg={longText} />
			<Message msg='This is the third message' isHeader={false} />
			<Message msg='This is the second message' isHeader={false} />
			<Message msg='This is the first message' />
		</ScrollView>
	</InTheme>
);

export const LightTheme = () => <ThemeStory theme='light' />;
export const DarkTheme = () => <ThemeStory theme='dark' />;
export const BlackTheme = () => <ThemeStory theme='black' />;
