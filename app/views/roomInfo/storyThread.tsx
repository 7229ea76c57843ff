/** What the stories of the lists of discussions and threads share. */
import { ScrollView } from 'react-native';
import * as List from '@/containers/List';
import type { ListedMessage } from '@/services/messages/listedMessages';
import { BOT } from '@/stories/demoWorkspace';
import type { StoryDecorator } from '@/stories/storyFile';

/**
 * Months count from zero, so this is 10 November 2020, 10:00 in the device's own time zone.
 */
const STARTED = new Date(2020, 10, 10, 10);

/**
 * Stories spread this and override single fields, so it must stay a complete message.
 */
export const storyThread: ListedMessage = {
	id: '1',
	_id: '1',
	rid: 'GENERAL',
	msg: 'Message content',
	tcount: 1,
	replies: ['1'],
	ts: STARTED,
	tlm: STARTED,
	u: { _id: 'userid', ...BOT },
	attachments: [],
	reactions: [],
	urls: [],
	unread: false,
	_updatedAt: STARTED
};

/**
 * Draws the outer lines only; a story with several rows puts its own separators between them.
 */
export const inList: StoryDecorator = Story => (
	<ScrollView>
		<List.Separator />
		<Story />
		<List.Separator />
	</ScrollView>
);
