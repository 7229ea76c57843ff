/*
 * Holds who is signed in, how the current login stands, the login services on offer and whether
 * the screen lock is open. A login goes from request to success, failure or cancel; later changes
 * to the user are merged into what the login brought. Starting and logging out reset everything,
 * while clearing the user keeps the services.
 */
import { APP, DELETE_ACCOUNT, LOGIN, LOGOUT, USER } from '../actionTypes';
import type { AppAction } from '../appAction';
import { type CallFailure, toCallFailure } from '../callFailure';
import { type Entries, mapOf } from '../maps';
import { patch } from '../patch';
import type { AccountPreferences, LoginService, LoginUser } from '../types';

interface LoginState {
	/** False while the screen lock waits for the passcode. */
	readonly isLocalAuthenticated: boolean;
	readonly isAuthenticated: boolean;
	readonly isFetching: boolean;
	/** Empty while nobody is signed in. */
	readonly user: Partial<LoginUser>;
	readonly error: CallFailure;
	readonly services: Entries<LoginService>;
	readonly failure: boolean;
}

export const initialState: LoginState = {
	isLocalAuthenticated: true,
	isAuthenticated: false,
	isFetching: false,
	user: {},
	error: {},
	services: mapOf(),
	failure: false
};

export default function login(state = initialState, action: AppAction): LoginState {
	switch (action.type) {
		case APP.INIT:
		case LOGOUT:
			return initialState;
		case LOGIN.REQUEST:
			// `user` stays as it is until a success replaces it, so `isAuthenticated` and not a
			// filled `user` tells whether someone is signed in.
			return { ...state, isFetching: true, isAuthenticated: false, failure: false, error: {} };
		case LOGIN.SUCCESS:
			return { ...state, isFetching: false, isAuthenticated: true, user: action.user, failure: false, error: {} };
		case LOGIN.FAILURE:
			return {
				...state,
				isFetching: false,
				isAuthenticated: false,
				failure: true,
				error: toCallFailure(action.err)
			};
		case LOGIN.CANCEL:
			// Only stops the waiting: no failure is recorded, as nothing was refused.
			return patch(state, { isFetching: false });
		case USER.SET:
			// The inner `patch` returns the same user when no field differs, and only then can the
			// outer one return the same state.
			return patch(state, { user: patch(state.user, action.user) });
		// A login under way or refused was meant for the workspace that is being left.
		case USER.CLEAR:
			return { ...initialState, services: state.services, isLocalAuthenticated: false };
		case LOGIN.SET_SERVICES:
			return { ...state, services: mapOf(action.data) };
		case LOGIN.SET_PREFERENCE:
			return { ...state, user: withPreference(state.user, action.preference) };
		case LOGIN.SET_LOCAL_AUTHENTICATED:
			return patch(state, { isLocalAuthenticated: action.isLocalAuthenticated });
		case DELETE_ACCOUNT:
			return patch(state, { isLocalAuthenticated: false });
		default:
			return state;
	}
}

/** A preference may be changed before the login has brought the others. */
function withPreference(user: Partial<LoginUser>, preference: AccountPreferences): Partial<LoginUser> {
	// With no settings yet, changing one preference gives an empty profile and that preference
	// alone. With settings, the given preferences win and the others stay.
	const settings = user.settings ?? { profile: {} };
	return { ...user, settings: { ...settings, preferences: { ...settings.preferences, ...preference } } };
}
