/*
 * Draws thread rows from sample data, to be looked at without a server or a database. The stories
 * go through BaseItem, which lays the fields it is given over storyThread and hands the result to
 * Item, so a story names just what differs from that sample. Presses only raise an alert.
 */
import type { ComponentProps } from 'react';
import * as List from '@/containers/List';
import { loremSentence } from '@/containers/message/components/stories/fixtures';
import { alert } from '@/platform/window/alert';
import type { ListedMessage } from '@/services/messages/listedMessages';
import { InAllThemes } from '@/stories/InTheme';
import type { StoryGroup } from '@/stories/storyFile';
import { themes } from '@/theme/colors';
import { useTheme } from '@/theme/ThemeContext';
import { inList, storyThread } from '../storyThread';
import { Item } from './Item';

export default { title: 'ThreadMessagesView/Item', decorators: [inList] } satisfies StoryGroup;

type BaseItemProps = Partial<ListedMessage> & Pick<ComponentProps<typeof Item>, 'useRealName' | 'badgeColor'>;

/**
 * The given fields are spread last and so win over the sample's: msg='' really empties the text
 * instead of leaving "Message content".
 */
const BaseItem = ({ useRealName = false, badgeColor, ...item }: BaseItemProps) => (
	<Item
		item={{ ...storyThread, ...item }}
		user={{ id: 'abc' }}
		useRealName={useRealName}
		badgeColor={badgeColor}
		onPress={() => alert('pressed')}
		toggleFollowThread={() => alert('toggleFollowThread')}
	/>
);

export const Content = () => (
	<>
		<BaseItem />
		<List.Separator />
		<BaseItem msg={loremSentence} />
		<List.Separator />
		<BaseItem tcount={1000} replies={Array.from({ length: 1000 }, () => '')} />
		<List.Separator />
		<BaseItem msg='' attachments={[{ title: 'Attachment title' }]} />
		<List.Separator />
		<BaseItem useRealName />
	</>
);

/**
 * Read once from the light theme, so these badges keep their colours in whatever theme the story
 * is drawn.
 */
const { badgeBackgroundLevel4, badgeBackgroundLevel3, fontInfo } = themes.light;

export const Badge = () => (
	<>
		<BaseItem badgeColor={badgeBackgroundLevel4} />
		<List.Separator />
		<BaseItem badgeColor={badgeBackgroundLevel3} />
		<List.Separator />
		<BaseItem badgeColor={fontInfo} />
		<BaseItem msg={loremSentence} badgeColor={fontInfo} />
	</>
);

/**
 * A component of its own, because the hook must run below InAllThemes to pick up the theme around
 * each copy.
 */
const Mentioned = () => <BaseItem badgeColor={useTheme().colors.badgeBackgroundLevel4} />;

export const Themes = () => (
	<InAllThemes>
		<Mentioned />
	</InAllThemes>
);
