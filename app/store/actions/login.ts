/*
 * Makes the actions for signing in and out, for the user's record and for the account. A
 * `loginRequest` is answered by `loginSuccess` or `loginFailure`.
 */
import type { MessageKey } from '@/i18n';
import { DELETE_ACCOUNT, LOGIN, LOGOUT, USER } from '../actionTypes';
import type { AccountPreferences, LoginCredentials, LoginService, LoginUser } from '../types';

export const loginRequest = (
	credentials: LoginCredentials,
	registerCustomFields?: Readonly<Record<string, string>>
) => ({ type: LOGIN.REQUEST, credentials, registerCustomFields });

export const loginSuccess = (user: LoginUser) => ({ type: LOGIN.SUCCESS, user });

/**
 * `err` is passed on as it was caught, of whatever type.
 */
export const loginFailure = (err: unknown) => ({ type: LOGIN.FAILURE, err });

/** The user no longer waits for it. */
export const loginCancel = () => ({ type: LOGIN.CANCEL }) as const;

/** `message` is the key of a text to show once the user is signed out. */
export const logout = (forcedByServer = false, message: MessageKey | '' = '') =>
	({ type: LOGOUT, forcedByServer, message }) as const;

/**
 * A part of the record is enough: `setUser({ roles: ['user'] })` carries the roles alone.
 */
export const setUser = (user: Partial<LoginUser>) => ({ type: USER.SET, user });

export const clearUser = () => ({ type: USER.CLEAR });

export const setLoginServices = (data: Readonly<Record<string, LoginService>>) => ({ type: LOGIN.SET_SERVICES, data });

/**
 * './sortPreferences' exports a creator of the same name with the type 'SORT_PREFERENCES_SET';
 * this one has 'LOGIN_SET_PREFERENCE', so the import decides which is sent.
 */
export const setPreference = (preference: AccountPreferences) => ({ type: LOGIN.SET_PREFERENCE, preference });

export const setLocalAuthenticated = (isLocalAuthenticated: boolean) => ({
	type: LOGIN.SET_LOCAL_AUTHENTICATED,
	isLocalAuthenticated
});

export const deleteAccount = () => ({ type: DELETE_ACCOUNT }) as const;
