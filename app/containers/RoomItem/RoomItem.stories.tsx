/*
 * Shows a row of the room list in its many states: types, unread counters, tags, last messages,
 * display modes and invitations. All stories go through one wrapper that supplies a direct message
 * from a bot and a fixed layout, so a story names just what differs. Nothing is read from a store
 * or a database here; the rows get plain props.
 */
import { alert } from '@/platform/window/alert';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { DisplayMode } from '@/store/enums';
import { accessAttributes } from '@/stories/accessAttributes';
import { BOT } from '@/stories/demoWorkspace';
import { fixedLayout } from '@/stories/fixedLayout';
import { longText } from '@/stories/longText';
import type { StoryGroup } from '@/stories/storyFile';
import { ResponsiveLayoutContext } from '@/theme/responsiveLayout';
import { type RoomItemProps, RoomItem as RowItself } from './RoomItem';

export default { title: 'RoomItem' } satisfies StoryGroup;

/**
 * Created once, outside the wrapper, so that the context value stays the same object over redraws.
 */
const LAYOUT = fixedLayout(1, 300, 800);

/**
 * Takes the name of the real row, which is imported under another one, so that the stories read
 * like its use. The defaults show the avatar but not the last message, so stories about messages
 * must ask for it. The layout is fixed, yet the width is still that of the window. The props come
 * last and can replace any default.
 */
const RoomItem = (props: Partial<RoomItemProps>) => (
	<ResponsiveLayoutContext.Provider value={LAYOUT}>
		<RowItself
			type='d'
			name={BOT.username}
			avatar={BOT.username}
			width={useWindowMetrics().width}
			showAvatar
			displayMode={DisplayMode.Expanded}
			date='10:00'
			{...props}
		/>
	</ResponsiveLayoutContext.Provider>
);

/**
 * The long text shows how a message is cut off. Its author is not the user, as no username is
 * passed along with it.
 */
const lastMessage = { u: { username: 'petra.lindt' }, msg: longText };

export const Basic = () => <RoomItem />;

export const Touch = () => <RoomItem onPress={() => alert('on press')} onLongPress={() => alert('on long press')} />;

/**
 * The second row keeps the bot's avatar, since it replaces just the name and the user ID.
 */
export const User = () => (
	<>
		<RoomItem name='petra.lindt' avatar='petra.lindt' userId='abc' />
		<RoomItem name={longText} userId='abc' />
	</>
);

/**
 * The last type is a letter that none of the other rows use, to show what the icon does with one
 * it may not know.
 */
export const Type = () => (
	<>
		<RoomItem type='d' userId='abc' />
		<RoomItem type='c' />
		<RoomItem type='p' />
		<RoomItem type='l' />
		<RoomItem type='discussion' />
		<RoomItem type='d' isGroupChat />
		<RoomItem type='p' abacAttributes={accessAttributes} />
		<RoomItem type='p' abacAttributes={accessAttributes} teamMain />
		<RoomItem type='&' />
	</>
);

/**
 * One thread is enough for a badge. The same array serves as unread, as mentioning the user and as
 * mentioning the group.
 */
const thread = ['1'];

/**
 * First come single causes of a badge, with 1 and 1000 for the narrowest and a wide number. The
 * last three rows have several causes at once, and each drops the strongest of the row before: the
 * user's mention, then the group's, until an unread message and a thread remain.
 */
export const Alerts = () => (
	<>
		<RoomItem alert />
		<RoomItem alert name='unread' unread={1} />
		<RoomItem alert name='unread' unread={1000} />
		<RoomItem alert name='user mentions' unread={1} userMentions={1} />
		<RoomItem alert name='group mentions' unread={1} groupMentions={1} />
		<RoomItem alert name='thread unread' tunread={thread} />
		<RoomItem alert name='thread unread user' tunread={thread} tunreadUser={thread} />
		<RoomItem alert name='thread unread group' tunread={thread} tunreadGroup={thread} />
		<RoomItem alert name='user mentions priority 1' unread={1} userMentions={1} groupMentions={1} tunread={thread} />
		<RoomItem alert name='group mentions priority 2' unread={1} groupMentions={1} tunread={thread} />
		<RoomItem alert name='thread unread priority 3' unread={1} tunread={thread} />
	</>
);

/**
 * A short and a long name, without and with the last message, show whether the tag keeps its room
 * beside the name.
 */
export const Tag = () => (
	<>
		<RoomItem autoJoin />
		<RoomItem autoJoin showLastMessage />
		<RoomItem autoJoin name={longText} />
		<RoomItem autoJoin name={longText} showLastMessage />
	</>
);

/**
 * The first row has no message at all, which must still give a line. In the third the author is
 * the user, so it can be compared with the second, where somebody else wrote. The rest put the
 * long text beside badges of different widths.
 */
export const LastMessage = () => (
	<>
		<RoomItem showLastMessage />
		<RoomItem showLastMessage lastMessage={{ u: { username: 'jonas.berg' }, msg: '2' }} />
		<RoomItem showLastMessage lastMessage={{ u: { username: 'petra.lindt' }, msg: '1' }} username='petra.lindt' />
		<RoomItem showLastMessage lastMessage={lastMessage} />
		<RoomItem showLastMessage lastMessage={lastMessage} alert unread={1} />
		<RoomItem showLastMessage lastMessage={lastMessage} alert unread={1000} />
		<RoomItem showLastMessage lastMessage={lastMessage} alert tunread={thread} />
	</>
);

/**
 * Replaces the expanded mode that the wrapper sets.
 */
const condensed = { displayMode: DisplayMode.Condensed };

/**
 * The first two ask for the last message although the mode is condensed, to show that the mode
 * decides.
 */
export const CondensedRoomItem = () => (
	<>
		<RoomItem {...condensed} showLastMessage alert tunread={thread} lastMessage={lastMessage} />
		<RoomItem {...condensed} showLastMessage alert name='unread' unread={1000} />
		<RoomItem {...condensed} type='c' autoJoin />
	</>
);

/**
 * The avatar must be turned off explicitly, as the wrapper turns it on.
 */
export const CondensedRoomItemWithoutAvatar = () => (
	<>
		<RoomItem {...condensed} showAvatar={false} showLastMessage alert tunread={thread} lastMessage={lastMessage} />
		<RoomItem {...condensed} showAvatar={false} type='p' />
		<RoomItem {...condensed} showAvatar={false} name={longText} autoJoin />
	</>
);

/**
 * The mode is the wrapper's default. The last row has an alert without any counter, so its
 * highlight can be seen without a number.
 */
export const ExpandedRoomItemWithoutAvatar = () => (
	<>
		<RoomItem showAvatar={false} showLastMessage alert tunread={thread} lastMessage={lastMessage} />
		<RoomItem showAvatar={false} showLastMessage alert tunread={thread} lastMessage={lastMessage} />
		<RoomItem showAvatar={false} showLastMessage alert lastMessage={lastMessage} />
	</>
);

/**
 * Each source is shown with a status and without one, where the icon has no presence to go by. The
 * widget also runs through the other statuses.
 */
export const OmnichannelIcon = () => (
	<>
		<RoomItem type='l' sourceType={{ type: 'widget' }} status='online' />
		<RoomItem type='l' sourceType={{ type: 'widget' }} status='away' />
		<RoomItem type='l' sourceType={{ type: 'widget' }} status='loading' />
		<RoomItem type='l' sourceType={{ type: 'widget' }} />
		<RoomItem type='l' sourceType={{ type: 'email' }} status='online' />
		<RoomItem type='l' sourceType={{ type: 'email' }} />
		<RoomItem type='l' sourceType={{ type: 'sms' }} status='online' />
		<RoomItem type='l' sourceType={{ type: 'sms' }} />
		<RoomItem type='l' sourceType={{ type: 'other' }} status='online' />
		<RoomItem type='l' sourceType={{ type: 'other' }} />
	</>
);

/**
 * Both modes, because an invitation is marked in the condensed row as well.
 */
export const InvitedRoom = () => (
	<>
		<RoomItem isInvited />
		<RoomItem isInvited {...condensed} />
	</>
);
