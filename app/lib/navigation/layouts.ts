/** The two trees of a signed-in user, between which a change of the window's width moves them. */
import type { NavigationState, PartialState } from '@react-navigation/native';
import EventEmitter from '../signals/EventEmitter';
import { getActiveRouteName, NavigationService, ROOM, ROOMS_LIST } from './navigationService';
import type { ScreenParams } from './screens';

declare module '../signals/EventEmitter' {
	interface AppEvents {
		/** What has kept the layout as it was is over. */
		layoutReleased: [];
	}
}

/** On a wide tablet the rooms list stays beside the open room; elsewhere there is one column. */
type Layout = 'MasterDetailStack' | 'InsideStack';

type AnyState = NavigationState | PartialState<NavigationState>;
type RoomParams = NonNullable<ScreenParams['RoomView']>;

const isLayout = (name: string | undefined): name is Layout => name === 'MasterDetailStack' || name === 'InsideStack';

const shownRoute = (state: AnyState | undefined) => state?.routes[state.index ?? state.routes.length - 1];

const rootState = () => NavigationService.navigationRef.current?.getRootState();

/** One for each thing that has begun on a screen and would be lost with it. */
const keepers = new Set<object>();

/** Until the returned function is called, the layout doesn't follow the window. */
export function keepLayout(): () => void {
	const keeper = {};
	keepers.add(keeper);
	return () => {
		if (keepers.delete(keeper)) EventEmitter.emit('layoutReleased');
	};
}

/** Of what is open above the rooms, or has begun in one of them; undefined where the layout is free to change. */
export function keptLayout(): Layout | undefined {
	const state = rootState();
	const layout = shownRoute(state)?.name;
	if (!isLayout(layout)) return undefined;
	const screen = getActiveRouteName(state);
	const isInRooms = screen === layout || screen === ROOMS_LIST || screen === ROOM;
	return isInRooms && !keepers.size ? undefined : layout;
}

/** With what this layout begins when it takes the place of the other one: the open room, and the threads above it. */
export function takeRoomsTo(next: Layout): object | undefined {
	const tree = shownRoute(rootState());
	if (!isLayout(tree?.name) || tree.name === next) return undefined;
	const chats = shownRoute(shownRoute(tree.state)?.state);
	const rooms = (chats?.state?.routes ?? []).filter(
		({ name, params }) => name === ROOM && (params as RoomParams | undefined)?.rid
	);
	if (!rooms.length) return undefined;
	const list = next === 'InsideStack' ? [{ name: ROOMS_LIST }] : [];
	const routes = [...list, ...rooms.map(({ name, params }) => ({ name, params: lasting(params as RoomParams) }))];
	return { screen: 'DrawerNavigator', params: { screen: 'ChatsStackNavigator', params: { state: { routes } } } };
}

/** Without what the room has done already. */
function lasting({ jumpToMessageId, jumpToThreadId, usedCannedResponse, messageId, ...room }: RoomParams): RoomParams {
	return room;
}
