/**
 * Builds the strings that tell the store's actions apart, as tables with an entry for each member:
 * `USER.SET` is 'USER_SET'. This mapped type gives each entry its literal string as a type, which
 * lets `AppAction` be narrowed by `type`. Action creators take their `type` from the tables, or
 * from the plain constants at the end for actions without a group.
 */
type RequestTypes<Base extends string, Member extends string> = { readonly [M in Member]: `${Base}_${M}` };

/**
 * `as const` keeps the three literals. As a plain `string[]` they would lose their names in the
 * result type, here and wherever they are spread into a longer list.
 */
const REQUEST_MEMBERS = ['REQUEST', 'SUCCESS', 'FAILURE'] as const;

/** A table of type strings, each made of the group's name and the member's. */
export function createRequestTypes<Base extends string>(
	base: Base
): RequestTypes<Base, (typeof REQUEST_MEMBERS)[number]>;
/**
 * A list given here replaces the default one, so the standard three are members only where they
 * are named or spread: `SHARE` has a REQUEST but no SUCCESS.
 */
export function createRequestTypes<Base extends string, Member extends string>(
	base: Base,
	members: readonly Member[]
): RequestTypes<Base, Member>;
/**
 * Callers see the overloads alone. The compiler doesn't check that the template below agrees with
 * the one in `RequestTypes`, so the two must be changed together.
 */
export function createRequestTypes(base: string, members: readonly string[] = REQUEST_MEMBERS) {
	return Object.fromEntries(members.map(member => [member, `${base}_${member}`]));
}

export const LOGIN = createRequestTypes('LOGIN', [
	...REQUEST_MEMBERS,
	'CANCEL',
	'SET_SERVICES',
	'SET_PREFERENCE',
	'SET_LOCAL_AUTHENTICATED'
]);
export const SHARE = createRequestTypes('SHARE', ['REQUEST', 'SET_PARAMS', 'SELECT_SERVER']);
export const USER = createRequestTypes('USER', ['SET', 'CLEAR']);
export const ROOMS = createRequestTypes('ROOMS', [...REQUEST_MEMBERS, 'REFRESH']);
export const ROOM = createRequestTypes('ROOM', [
	'SUBSCRIBE',
	'UNSUBSCRIBE',
	'LEAVE',
	'DELETE',
	'REMOVED',
	'FORWARD',
	'USER_TYPING',
	'HISTORY_REQUEST',
	'HISTORY_FINISHED',
	'HISTORY_UI_LOADER_PUSH',
	'HISTORY_UI_LOADER_POP'
]);
export const INQUIRY = createRequestTypes('INQUIRY', [
	...REQUEST_MEMBERS,
	'SET_ENABLED',
	'RESET',
	'QUEUE_ADD',
	'QUEUE_UPDATE',
	'QUEUE_REMOVE'
]);
export const APP = createRequestTypes('APP', [
	'START',
	'READY',
	'INIT',
	'INIT_LOCAL_SETTINGS',
	'SET_NOTIFICATION_PRESENCE_CAP',
	'SET_NET_INFO_STATE'
]);
export const MESSAGES = createRequestTypes('MESSAGES', ['REPLY_BROADCAST']);
/**
 * Without a list, the group gets REQUEST, SUCCESS and FAILURE.
 */
export const CREATE_CHANNEL = createRequestTypes('CREATE_CHANNEL');
export const CREATE_DISCUSSION = createRequestTypes('CREATE_DISCUSSION');
export const SELECTED_USERS = createRequestTypes('SELECTED_USERS', ['ADD_USER', 'REMOVE_USER', 'RESET', 'SET_LOADING']);
/**
 * REQUEST asks for a workspace to be added, SELECT_REQUEST for one to be used, so each has a
 * SUCCESS and a FAILURE of its own.
 */
export const SERVER = createRequestTypes('SERVER', [
	...REQUEST_MEMBERS,
	'CLEAR',
	'SELECT_SUCCESS',
	'SELECT_REQUEST',
	'SELECT_FAILURE',
	'SELECT_CANCEL',
	'LEAVE',
	'INIT_ADD',
	'FINISH_ADD'
]);
/**
 * The strings start with another name than the constant's: `METEOR.REQUEST` is
 * 'METEOR_CONNECT_REQUEST'.
 */
export const METEOR = createRequestTypes('METEOR_CONNECT', [...REQUEST_MEMBERS, 'DISCONNECT']);
export const DEEP_LINKING = createRequestTypes('DEEP_LINKING', ['OPEN', 'OPEN_VIDEO_CONF', 'OPEN_CALL']);
export const SORT_PREFERENCES = createRequestTypes('SORT_PREFERENCES', ['SET_ALL', 'SET']);
export const ACTIVE_USERS = createRequestTypes('ACTIVE_USERS', ['SET', 'CLEAR']);
export const USERS_TYPING = createRequestTypes('USERS_TYPING', ['ADD', 'REMOVE', 'CLEAR']);
export const INVITE_LINKS = createRequestTypes('INVITE_LINKS', [
	'SET_TOKEN',
	'SET_PARAMS',
	'SET_INVITE',
	'CREATE',
	'CLEAR',
	...REQUEST_MEMBERS
]);
export const SETTINGS = createRequestTypes('SETTINGS', ['CLEAR', 'ADD', 'UPDATE']);
/**
 * The group's name may itself hold an underscore, so two groups can meet in one string: a member
 * STATE_FOREGROUND in `APP` would also give 'APP_STATE_FOREGROUND'.
 */
export const APP_STATE = createRequestTypes('APP_STATE', ['FOREGROUND', 'BACKGROUND']);
export const ENCRYPTION = createRequestTypes('ENCRYPTION', [
	'INIT',
	'STOP',
	'DECODE_KEY',
	'DECODE_KEY_FAILURE',
	'SET',
	'SET_BANNER'
]);
export const PERMISSIONS = createRequestTypes('PERMISSIONS', ['SET', 'UPDATE']);
export const ROLES = createRequestTypes('ROLES', ['SET', 'UPDATE', 'REMOVE']);
export const USERS_ROLES = createRequestTypes('USERS_ROLES', ['SET']);
export const VIDEO_CONF = createRequestTypes('VIDEO_CONF', [
	'HANDLE_INCOMING_WEBSOCKET_MESSAGES',
	'SET',
	'REMOVE',
	'CLEAR',
	'INIT_CALL',
	'CANCEL_CALL',
	'ACCEPT_CALL',
	'SET_CALLING'
]);
export const TROUBLESHOOTING_NOTIFICATION = createRequestTypes('TROUBLESHOOTING_NOTIFICATION', ['INIT', 'SET']);
export const SUPPORTED_VERSIONS = createRequestTypes('SUPPORTED_VERSIONS', ['SET']);
export const IN_APP_FEEDBACK = createRequestTypes('IN_APP_FEEDBACK', ['SET', 'REMOVE', 'CLEAR']);

/**
 * A constant like this one widens to `string` inside an object literal, so the creators that use
 * these three end in `as const`; without it `type` would no longer tell their actions apart.
 */
export const LOGOUT = 'LOGOUT';
export const DELETE_ACCOUNT = 'DELETE_ACCOUNT';
export const SET_CUSTOM_EMOJIS = 'SET_CUSTOM_EMOJIS';
