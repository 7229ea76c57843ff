import { combineReducers, type Reducer, type StateFromReducersMapObject } from 'redux';
import { SERVER } from './actionTypes';
import type { AppAction } from './appAction';
import activeUsers from './reducers/activeUsers';
import app from './reducers/app';
import createChannel from './reducers/createChannel';
import createDiscussion from './reducers/createDiscussion';
import customEmojis from './reducers/customEmojis';
import encryption from './reducers/encryption';
import inAppFeedback from './reducers/inAppFeedback';
import inquiry from './reducers/inquiry';
import inviteLinks from './reducers/inviteLinks';
import login from './reducers/login';
import meteor from './reducers/meteor';
import permissions from './reducers/permissions';
import roles from './reducers/roles';
import room from './reducers/room';
import rooms from './reducers/rooms';
import selectedUsers from './reducers/selectedUsers';
import server from './reducers/server';
import settings from './reducers/settings';
import share from './reducers/share';
import sortPreferences from './reducers/sortPreferences';
import supportedVersions from './reducers/supportedVersions';
import troubleshootingNotification from './reducers/troubleshootingNotification';
import usersRoles from './reducers/usersRoles';
import usersTyping from './reducers/usersTyping';
import videoConf from './reducers/videoConf';

/** For what belongs to the workspace in use: it begins anew when the user leaves that. */
const ofWorkspace =
	<State>(reducer: (state: State | undefined, action: AppAction) => State) =>
	(state: State | undefined, action: AppAction): State =>
		reducer(action.type === SERVER.LEAVE ? undefined : state, action);

const slices = {
	settings,
	login,
	meteor,
	server,
	selectedUsers,
	createChannel,
	app,
	room,
	rooms,
	sortPreferences,
	share,
	customEmojis: ofWorkspace(customEmojis),
	activeUsers: ofWorkspace(activeUsers),
	usersTyping,
	inviteLinks,
	createDiscussion,
	inquiry: ofWorkspace(inquiry),
	encryption,
	permissions: ofWorkspace(permissions),
	roles: ofWorkspace(roles),
	videoConf,
	usersRoles: ofWorkspace(usersRoles),
	troubleshootingNotification,
	supportedVersions,
	inAppFeedback
};

export type RootState = StateFromReducersMapObject<typeof slices>;

// The types of `combineReducers` know no starting state for reducers that take only the app's own actions.
export const rootReducer = combineReducers(slices) as unknown as Reducer<RootState, AppAction>;
