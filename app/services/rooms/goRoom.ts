/** How a room is opened, from wherever: the rooms list or an empty pane lies below it, and nothing above. */

import { DrawerActions } from '@react-navigation/native';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { activeDatabase } from '@/database/manager';
import type { RoomFields } from '@/database/models/workspace/Subscription';
import { showErrorAlert } from '@/helpers/alerts';
import { getIsMasterDetail } from '@/helpers/masterDetail';
import { getRoomTitle, getUidDirectMessage } from '@/helpers/rooms';
import i18n from '@/i18n';
import { leaveThen } from '@/lib/navigation/leaveGuard';
import {
	getFocusedStack,
	NavigationService,
	ROOM,
	ROOMS_LIST,
	resetStack,
	screenInFront,
	screenInFrontOrFirst
} from '@/lib/navigation/navigationService';
import type { ScreenParams } from '@/lib/navigation/screens';
import { connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { mayEnterRooms } from '@/store/selectors';
import { conversationWith } from './directMessages';

/** A stored subscription, or as much as is known of a room: a search result, a server's answer. */
export interface RoomItem
	extends RoomFields<
		| 'rid'
		| 't'
		| 'name'
		| 'fname'
		| 'prid'
		| 'federated'
		| 'uids'
		| 'usernames'
		| 'visitor'
		| 'joinCodeRequired'
		| 'teamMain'
	> {
	readonly teamId?: string | null;
	/** Only stored rooms have one. */
	readonly id?: string;
	readonly itsMe?: boolean;
	/** Found on the server: there may be no conversation with this person yet. */
	readonly search?: boolean;
	readonly username?: string;
}

type RoomParams = NonNullable<ScreenParams['RoomView']>;

/** Further parameters, such as a place to jump to, win over those that the item gives. */
interface RoomToOpen extends RoomParams {
	/** An empty one clears the pane beside the rooms list. */
	readonly item: RoomItem;
}

const CHATS = 'ChatsStackNavigator';

/**
 * Opens the room as it is stored here, and creates the conversation first with a person just found. Who has gone on to
 * another workspace or another screen meanwhile stays there. A room that `isMine` isn't shown in preview once it has gone.
 */
export async function goRoom({ item, isMine, ...rest }: RoomToOpen & { isMine?: boolean }): Promise<void> {
	const workspace = currentWorkspace();
	const screen = item.search ? screenInFront() : screenInFrontOrFirst();
	const isFocused = () => currentWorkspace() === workspace && screen.isFocused();
	if (!item.id && item.t === SubscriptionType.DIRECT && item.search) {
		const conversation = await conversationWith(item.username, connectedWorkspace());
		if (conversation && isFocused()) navigateToRoom({ ...rest, item: conversation });
		return;
	}
	const stored = item.rid ? await getSubscriptionByRoomId(item.rid, activeDatabase()).catch(() => null) : null;
	if (!isFocused()) return;
	if (isMine && !stored) showErrorAlert(i18n.t('The_room_does_not_exist'), i18n.t('Room_not_found'));
	else navigateToRoom({ ...rest, item: stored ?? item });
}

/** For who has parted with a customer's chat. Beside the list on a tablet its place stays. */
export const goToRoomsList = (): void => NavigationService.popTo(getIsMasterDetail() ? 'DrawerNavigator' : ROOMS_LIST);

export function navigateToRoom({ item, ...further }: RoomToOpen): void {
	if (item.rid && !mayEnterRooms(store.getState())) return;
	const params: RoomParams = {
		rid: item.rid,
		name: getRoomTitle(item),
		t: item.t,
		prid: item.prid,
		// The screen finds a stored room by itself.
		room: item.id ? undefined : item,
		visitor: item.visitor,
		roomUserId: getUidDirectMessage(item),
		...further
	};
	const thread = shownThread(item.rid);
	if (thread === null) NavigationService.setParams(params);
	// It is open already.
	else if (thread && thread === further.jumpToThreadId)
		NavigationService.setParams({ ...further, jumpToThreadId: undefined });
	else leaveForRoom(params);
}

/**
 * When the room is in front: the thread that its screen shows, or null for the room itself. A thread's screen has the
 * room's id too but a name and type of its own, so it must not take those of the room.
 */
function shownThread(rid: string | undefined): string | null | undefined {
	const route = NavigationService.getCurrentRoute();
	if (route?.name !== ROOM) return undefined;
	const shown = (route.params ?? {}) as RoomParams;
	return shown.rid === rid ? (shown.tmid ?? null) : undefined;
}

const isRoomItself = (shown: RoomParams | undefined, rid: string | undefined): boolean =>
	!!rid && shown?.rid === rid && !shown.tmid;

function leaveForRoom(params: RoomParams): void {
	leaveThen(
		() => NavigationService.popTo('DrawerNavigator'),
		() => showInChats(params)
	);
}

function showInChats(params: RoomParams): void {
	// On a phone the profile or the settings may be in front.
	NavigationService.navigate(CHATS);
	// Where that was in front already, it leaves an open drawer above the room.
	if (!getIsMasterDetail()) NavigationService.dispatch(DrawerActions.closeDrawer());
	const stack = getFocusedStack();
	if (stack?.routeNames?.includes(ROOM)) {
		const list = stack.routes.filter(({ name }) => name === ROOMS_LIST);
		const open = stack.routes.find(route => isRoomItself(route.params, params.rid));
		// Its screen holds what the user has begun there.
		if (open)
			leaveThen(
				() => resetStack(stack, [...list, open]),
				() => NavigationService.setParams(params)
			);
		else resetStack(stack, [...list, { name: ROOM, params }]);
	} else {
		// The stack has not been drawn yet. On a phone it then begins with the rooms list.
		NavigationService.navigate(CHATS, { screen: ROOM, params, initial: getIsMasterDetail() });
	}
}
