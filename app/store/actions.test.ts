/*
 * Checks the type strings and a sample of the action creators without a store: strings must be
 * distinct, defaults must be filled in, and fields that an action doesn't name must stay out.
 */
import { appStart } from './actions/app';
import { logout } from './actions/login';
import { roomHistoryFinished, userTyping } from './actions/room';
import { roomsRequest } from './actions/rooms';
import { selectServerRequest, serverRequest } from './actions/server';
import { updateSettings } from './actions/settings';
import * as actionTypes from './actionTypes';
import { RootEnum } from './enums';

/**
 * The function is taken out because it is no table; the rest takes in groups that are added later
 * without a change here.
 */
const { createRequestTypes, METEOR, ...constants } = actionTypes;

test('every type has a string of its own, made of the group and the member', () => {
	const strings = [METEOR, ...Object.values(constants)].flatMap(group =>
		typeof group === 'string' ? group : Object.values(group)
	);
	// A set drops duplicates, so a string made twice leaves it smaller than the list.
	expect(new Set(strings).size).toBe(strings.length);
	expect(METEOR.REQUEST).toBe('METEOR_CONNECT_REQUEST');
	expect(createRequestTypes('A')).toEqual({ REQUEST: 'A_REQUEST', SUCCESS: 'A_SUCCESS', FAILURE: 'A_FAILURE' });
});

// `toEqual` disregards properties that are undefined, so the `args` that `userTyping('r')` carries
// needn't be listed.
test.each([
	[logout(), { type: 'LOGOUT', forcedByServer: false, message: '' }],
	[userTyping('r'), { type: 'ROOM_USER_TYPING', rid: 'r', status: true }],
	[
		selectServerRequest('s', '7.0.0'),
		{ type: 'SERVER_SELECT_REQUEST', server: 's', version: '7.0.0', fetchVersion: true, changeServer: false }
	],
	[serverRequest('s'), { type: 'SERVER_REQUEST', server: 's', username: null, fromServerHistory: false }],
	[roomsRequest(), { type: 'ROOMS_REQUEST', params: { allData: false } }],
	[appStart({ root: RootEnum.ROOT_INSIDE }), { type: 'APP_START', root: RootEnum.ROOT_INSIDE }],
	[updateSettings('id', 1), { type: 'SETTINGS_UPDATE', payload: { id: 'id', value: 1 } }]
])('an action is filled up with its defaults: %j', (action, expected) => {
	expect(action).toEqual(expected);
});

test('a creator that takes a record drops what it does not name', () => {
	// `rid` comes in through a variable, where the compiler allows a surplus field; only the
	// creator's destructuring keeps it out.
	const loader = { loaderId: 'l', rid: 'r' };
	expect(roomHistoryFinished(loader)).toEqual({ type: 'ROOM_HISTORY_FINISHED', loaderId: 'l' });
});
