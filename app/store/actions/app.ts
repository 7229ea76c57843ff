/*
 * Makes the actions for the app's start, its local settings and its network state, each a plain
 * object that has no effect until it is dispatched.
 */
import { APP } from '../actionTypes';
import type { RootEnum } from '../enums';

/** `text` is shown while the root is the loading one. */
export const appStart = (start: { readonly root: RootEnum; readonly text?: string }) => ({ ...start, type: APP.START });

export const appInit = () => ({ type: APP.INIT });

export const appInitLocalSettings = () => ({ type: APP.INIT_LOCAL_SETTINGS });

export const appReady = () => ({ type: APP.READY });

/**
 * The parameter is a plain string, so the compiler accepts any.
 */
export const setNetInfoState = (netInfoState: string) => ({ type: APP.SET_NET_INFO_STATE, netInfoState });

export const setNotificationPresenceCap = (show: boolean) => ({ type: APP.SET_NOTIFICATION_PRESENCE_CAP, show });
