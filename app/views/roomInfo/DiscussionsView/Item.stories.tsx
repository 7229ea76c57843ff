/*
 * Shows the discussion row with different contents and in all themes. Every row starts from the
 * same sample thread.
 */
import * as List from '@/containers/List';
import { loremSentence } from '@/containers/message/components/stories/fixtures';
import { alert } from '@/platform/window/alert';
import type { ListedMessage } from '@/services/messages/listedMessages';
import { InAllThemes } from '@/stories/InTheme';
import type { StoryGroup } from '@/stories/storyFile';
import { inList, storyThread } from '../storyThread';
import { Item } from './Item';

export default { title: 'DiscussionsView/Item', decorators: [inList] } satisfies StoryGroup;

/**
 * The fields given replace those of the sample, so a story names only what differs.
 */
const BaseItem = (item: Partial<ListedMessage>) => (
	<Item item={{ ...storyThread, ...item }} onPress={() => alert('pressed')} />
);

/**
 * The count of 1000 is one more than the row writes out, so it shows +999. The row with an empty
 * message has only an attachment to take its name from.
 */
export const Content = () => (
	<>
		<BaseItem />
		<List.Separator />
		<BaseItem msg={loremSentence} />
		<List.Separator />
		<BaseItem dcount={1000} />
		<List.Separator />
		<BaseItem msg='' attachments={[{ title: 'Attachment title' }]} />
		<List.Separator />
		<BaseItem />
	</>
);

export const Themes = () => (
	<InAllThemes>
		<BaseItem />
	</InAllThemes>
);
