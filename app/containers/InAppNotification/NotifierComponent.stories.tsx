/*
 * Draws the message banner by itself, for a direct message and for a channel, the latter also in
 * the dark and black themes. A fixed layout is provided, so that the row height doesn't follow the
 * window. No event is sent and no timer runs, so the banner stays in view.
 */
import { useMasterDetail } from '@/helpers/masterDetail';
import type { InAppNotificationEvent } from '@/services/rooms/inAppNotification';
import { SubscriptionType } from '@/store/enums';
import { BOT } from '@/stories/demoWorkspace';
import { fixedLayout } from '@/stories/fixedLayout';
import { InTheme } from '@/stories/InTheme';
import type { StoryGroup } from '@/stories/storyFile';
import { ResponsiveLayoutContext } from '@/theme/responsiveLayout';
import { NotifierComponent } from './NotifierComponent';

export default { title: 'InAppNotification' } satisfies StoryGroup;

const LAYOUT = fixedLayout(1, 300, 800);

const payload = {
	_id: '1',
	rid: 'rid-1',
	name: 'general',
	sender: { username: BOT.username },
	type: SubscriptionType.CHANNEL as string
};

/**
 * Without a `server` the picture is the one for the workspace in use.
 */
const inChannel: InAppNotificationEvent = {
	text: 'Hey! How are you doing?',
	payload,
	title: 'general',
	avatar: BOT.username
};

/**
 * The payload keeps the name 'general' from the channel. It isn't shown, since the title comes
 * first and a direct message would fall back on the sender, not on that name.
 */
const direct: InAppNotificationEvent = {
	...inChannel,
	payload: { ...payload, type: SubscriptionType.DIRECT, sender: { username: 'petra.lindt' } },
	title: 'petra.lindt',
	avatar: 'petra.lindt'
};

const Notifier = ({ notification = inChannel }: { notification?: InAppNotificationEvent }) => (
	<ResponsiveLayoutContext.Provider value={LAYOUT}>
		<NotifierComponent notification={notification} isMasterDetail={useMasterDetail()} />
	</ResponsiveLayoutContext.Provider>
);

export const DirectMessage = () => <Notifier notification={direct} />;
export const ChannelMessage = () => <Notifier />;

export const WithDarkTheme = () => (
	<InTheme theme='dark'>
		<Notifier />
	</InTheme>
);

export const WithBlackTheme = () => (
	<InTheme theme='black'>
		<Notifier />
	</InTheme>
);
