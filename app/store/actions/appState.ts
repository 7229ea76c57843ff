/*
 * Makes the two actions for the app's moves between foreground and background.
 */
import { APP_STATE } from '../actionTypes';

export const foreground = () => ({ type: APP_STATE.FOREGROUND });

export const background = () => ({ type: APP_STATE.BACKGROUND });
