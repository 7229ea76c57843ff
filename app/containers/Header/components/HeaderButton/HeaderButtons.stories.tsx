/*
 * Draws sample headers that show the header buttons alone, in pairs, with badges and in three
 * themes. HeaderExample wraps the navigation library's Header and takes a render function for each
 * end. Some stories fill both ends with the same buttons through `sides`, the others give one end
 * or two different ones. Nothing here keeps state, and no story passes a press handler.
 */
import { Header, HeaderBackground, SafeAreaProviderCompat } from '@react-navigation/elements';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { InNavigation } from '@/stories/InNavigation';
import { InTheme } from '@/stories/InTheme';
import type { StoryGroup } from '@/stories/storyFile';
import { type ThemeColors, type ThemeName, themes } from '@/theme/colors';
import * as HeaderButton from '.';

/**
 * The library's Header reads the safe area insets, so a provider for them has to be above each
 * story.
 */
export default {
	title: 'HeaderButtons',
	decorators: [
		Story => (
			<InNavigation>
				<SafeAreaProviderCompat>
					<Story />
				</SafeAreaProviderCompat>
			</InNavigation>
		)
	]
} satisfies StoryGroup;

interface HeaderExampleProps {
	left?: () => ReactNode;
	right?: () => ReactNode;
	/**
	 * Only the background reads it. The buttons aren't handed these colours, which is why
	 * ThemeStory also wraps its header in InTheme.
	 */
	colors?: ThemeColors;
	title?: string;
}

const HeaderExample = ({ left, right, colors, title = '' }: HeaderExampleProps) => (
	<Header
		title={title}
		headerLeft={left}
		headerLeftContainerStyle={{ paddingStart: 10 }}
		headerRightContainerStyle={{ paddingEnd: 16 }}
		headerRight={right}
		headerBackground={() => <HeaderBackground style={{ backgroundColor: colors?.surfaceNeutral }} />}
	/>
);

/**
 * Gives functions, not elements, because Header calls what it gets for its ends. The same element
 * may be drawn at both, as React makes a separate instance for each place.
 */
const sides = (buttons: ReactNode) => ({
	left: () => <HeaderButton.Container left>{buttons}</HeaderButton.Container>,
	right: () => <HeaderButton.Container>{buttons}</HeaderButton.Container>
});

export const Title = () => (
	<>
		<HeaderExample {...sides(<HeaderButton.Item title='threads' />)} />
		<HeaderExample
			{...sides(
				<>
					<HeaderButton.Item title='threads' />
					<HeaderButton.Item title='search' />
				</>
			)}
		/>
	</>
);

export const Icons = () => (
	<>
		<HeaderExample {...sides(<HeaderButton.Item iconName='threads' />)} />
		<HeaderExample
			{...sides(
				<>
					<HeaderButton.Item iconName='threads' />
					<HeaderButton.Item iconName='search' />
				</>
			)}
		/>
	</>
);

/**
 * Drawer brings a container of its own, so here one lies inside another. The unread badges differ
 * only in which lists are filled besides `tunread`.
 */
export const Badge = () => (
	<HeaderExample
		left={() => (
			<HeaderButton.Container left>
				<HeaderButton.Item iconName='threads' badge={() => <HeaderButton.BadgeUnread tunread={['1']} />} />
				<HeaderButton.Item
					iconName='threads'
					badge={() => <HeaderButton.BadgeUnread tunread={['1']} tunreadUser={['1']} />}
				/>
				<HeaderButton.Item
					iconName='threads'
					badge={() => <HeaderButton.BadgeUnread tunread={['1']} tunreadGroup={['1']} />}
				/>
				<HeaderButton.Drawer badge={() => <HeaderButton.BadgeWarn color='red' />} />
			</HeaderButton.Container>
		)}
	/>
);

function ThemeStory({ theme }: { theme: ThemeName }) {
	// This component stands outside the InTheme that it draws, so a theme hook here would read the
	// outer theme. The colours are looked up by name instead.
	const colors = themes[theme];
	return (
		<InTheme theme={theme}>
			<View>
				<HeaderExample
					colors={colors}
					left={() => (
						<HeaderButton.Container left>
							<HeaderButton.Drawer
								badge={() => <HeaderButton.BadgeWarn color={colors.buttonBackgroundDangerDefault} />}
							/>
							<HeaderButton.Item iconName='threads' />
						</HeaderButton.Container>
					)}
					right={() => (
						<HeaderButton.Container>
							<HeaderButton.Item title='Threads' />
							<HeaderButton.Item iconName='threads' badge={() => <HeaderButton.BadgeUnread tunread={['1']} />} />
						</HeaderButton.Container>
					)}
				/>
			</View>
		</InTheme>
	);
}

export const Themes = () => (
	<>
		<ThemeStory theme='light' />
		<ThemeStory theme='dark' />
		<ThemeStory theme='black' />
	</>
);

/**
 * Drawer and Legal get no `navigation` here, so pressing them does nothing.
 */
export const Common = () => (
	<>
		<HeaderExample left={() => <HeaderButton.Drawer />} />
		<HeaderExample left={() => <HeaderButton.CloseModal />} />
		<HeaderExample left={() => <HeaderButton.CancelModal />} />
		<HeaderExample right={() => <HeaderButton.More />} />
		<HeaderExample right={() => <HeaderButton.Download />} />
		<HeaderExample right={() => <HeaderButton.Preferences />} />
		<HeaderExample right={() => <HeaderButton.Legal />} />
	</>
);
