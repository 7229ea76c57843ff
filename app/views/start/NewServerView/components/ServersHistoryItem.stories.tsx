/*
 * Shows the history row with different content, with its actions and in the three themes. The
 * stories go through one wrapper that fills in whatever a story leaves out and supplies the theme
 * and the layout that the row reads.
 */
import type { ComponentProps } from 'react';
import { alert } from '@/platform/window/alert';
import { DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { fixedLayout } from '@/stories/fixedLayout';
import { InTheme } from '@/stories/InTheme';
import type { StoryGroup } from '@/stories/storyFile';
import type { ThemeName } from '@/theme/colors';
import { ResponsiveLayoutContext } from '@/theme/responsiveLayout';
import { ServersHistoryItem as RowItself } from './ServersHistoryItem';

export default { title: 'ServersHistoryItem' } satisfies StoryGroup;

type RowProps = ComponentProps<typeof RowItself>;

const base: RowProps['item'] = {
	url: DEMO_WORKSPACE,
	username: 'petra.lindt',
	iconURL: `${DEMO_WORKSPACE}/images/logo/android-chrome-512x512.png`
};

/**
 * The row multiplies its height by the layout's font scale, so a fixed layout keeps the stories
 * from varying with the device.
 */
const LAYOUT = fixedLayout(1, 350, 800);

/**
 * Returns a handler, so the alert waits for the press instead of appearing on rendering.
 */
const say = (text: string) => () => alert(text);

interface StoryRowProps extends Partial<Omit<RowProps, 'item'>> {
	/**
	 * Laid over the base item field by field. An explicit undefined counts too: iconURL: undefined
	 * removes the base's picture and brings up the logo, whereas leaving it out keeps the picture.
	 */
	item?: Partial<RowProps['item']>;
	theme?: ThemeName;
}

const ServersHistoryItem = ({
	item,
	theme = 'light',
	onPress = say('Press'),
	onDeletePress = say('Delete')
}: StoryRowProps) => (
	<InTheme theme={theme}>
		<ResponsiveLayoutContext.Provider value={LAYOUT}>
			<RowItself item={{ ...base, ...item }} onPress={onPress} onDeletePress={onDeletePress} />
		</ResponsiveLayoutContext.Provider>
	</InTheme>
);

/**
 * The ordinary row, then an address and a name long enough to be cut off, then a row without a
 * picture of its own.
 */
export const Content = () => (
	<>
		<ServersHistoryItem />
		<ServersHistoryItem
			item={{
				url: 'https://a-very-long-workspace-name-that-goes-on-and-on.company.example',
				username: 'very.long.username.here'
			}}
		/>
		<ServersHistoryItem item={{ url: 'https://open.example', username: 'admin', iconURL: undefined }} />
	</>
);

/**
 * Both rows name the deletion in their alert, which tells it apart from a press.
 */
export const SwipeActions = () => (
	<>
		<ServersHistoryItem onDeletePress={say('Delete Server History')} />
		<ServersHistoryItem
			item={{ url: 'https://workspace.example', username: 'user123' }}
			onDeletePress={say('Delete Server History')}
		/>
	</>
);

export const Themes = () => (
	<>
		<ServersHistoryItem theme='light' />
		<ServersHistoryItem theme='dark' />
		<ServersHistoryItem theme='black' />
	</>
);
