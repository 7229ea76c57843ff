/*
 * Shows BackgroundContainer in its states: bare, loading, and with short or long text. The first
 * four take the surrounding theme, and the rest go through ThemeStory to set their own.
 */
import type { ComponentProps } from 'react';
import { InTheme } from '@/stories/InTheme';
import { longText } from '@/stories/longText';
import type { StoryGroup } from '@/stories/storyFile';
import type { ThemeName } from '@/theme/colors';
import { BackgroundContainer } from '.';

export default { title: 'BackgroundContainer' } satisfies StoryGroup;

/**
 * Takes theme out for InTheme and passes the other props on untouched.
 */
const ThemeStory = ({ theme, ...rest }: { theme: ThemeName } & ComponentProps<typeof BackgroundContainer>) => (
	<InTheme theme={theme}>
		<BackgroundContainer {...rest} />
	</InTheme>
);

export const Basic = () => <BackgroundContainer />;
export const Loading = () => <BackgroundContainer loading />;
export const Text = () => <BackgroundContainer text='Text here' />;
export const LongText = () => <BackgroundContainer text={longText} />;
/**
 * The dark and black themes each have a picture of their own, hence both are shown.
 */
export const DarkThemeLoading = () => <ThemeStory theme='dark' loading />;
export const DarkThemeText = () => <ThemeStory theme='dark' text={longText} />;
export const BlackThemeLoading = () => <ThemeStory theme='black' loading />;
export const BlackThemeText = () => <ThemeStory theme='black' text={longText} />;
