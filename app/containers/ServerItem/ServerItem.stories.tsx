/*
 * Shows the workspace row with its check mark, with long and short addresses, with swiping, and in
 * all themes. The stories share one wrapper that fills in whatever they leave out.
 */
import type { ComponentProps } from 'react';
import { alert } from '@/platform/window/alert';
import { DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { InAllThemes } from '@/stories/InTheme';
import type { StoryGroup } from '@/stories/storyFile';
import { ServerItem as RowItself } from '.';

export default { title: 'ServerItem' } satisfies StoryGroup;

type RowProps = ComponentProps<typeof RowItself>;

const base: RowProps['item'] = {
	name: 'Sorvel',
	id: `${DEMO_WORKSPACE}/`,
	iconURL: `${DEMO_WORKSPACE}/images/logo/android-chrome-512x512.png`
};

/**
 * The item is merged field by field: a story that gives only an id keeps the base name and icon.
 * The other props are spread last, so they replace the defaults for the check and the press.
 */
const ServerItem = ({ item, ...rest }: Partial<Omit<RowProps, 'item'>> & { item?: Partial<RowProps['item']> }) => (
	<RowItself item={{ ...base, ...item }} hasCheck={false} onPress={() => alert('Press')} {...rest} />
);

export const Content = () => (
	<>
		<ServerItem hasCheck />
		<ServerItem
			item={{
				name: 'Super Long Server Name in Sorvel',
				id: 'https://superlongservernamethatgoesonandon.anothersuperlongpartofthename/'
			}}
		/>
		<ServerItem item={{ id: 'https://open.sorvel.example/' }} />
	</>
);

const remove = () => alert('Delete Server');

/**
 * Passing a delete handler is what makes these rows swipeable.
 */
export const SwipeActions = () => (
	<>
		<ServerItem onDeletePress={remove} />
		<ServerItem item={{ name: 'Another Server', id: 'https://another.example/' }} onDeletePress={remove} />
	</>
);

export const Themes = () => (
	<InAllThemes>
		<ServerItem />
	</InAllThemes>
);
