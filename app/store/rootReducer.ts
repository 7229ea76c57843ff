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

/** These go on when the user leaves a workspace. What they hold of it, actions of their own clear. */
const lasting = {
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
	usersTyping,
	inviteLinks,
	createDiscussion,
	encryption,
	videoConf,
	troubleshootingNotification,
	supportedVersions,
	inAppFeedback
};

/** These belong to the workspace in use, and begin anew when the user leaves that. */
const ofWorkspace = { customEmojis, activeUsers, inquiry, permissions, roles, usersRoles };

const slices = { ...lasting, ...ofWorkspace };

export type RootState = StateFromReducersMapObject<typeof slices>;

// The types of `combineReducers` know no starting state for reducers that take only the app's own actions.
const reduce = combineReducers(slices) as unknown as Reducer<RootState, AppAction>;

const left = Object.fromEntries(Object.keys(ofWorkspace).map(name => [name, undefined]));

export const rootReducer: Reducer<RootState, AppAction> = (state, action) =>
	reduce(state && action.type === SERVER.LEAVE ? { ...state, ...left } : state, action);
