/*
 * Makes the actions for troubleshooting notifications: one without data, and one whose payload may
 * hold just some of the state's fields.
 */
import { TROUBLESHOOTING_NOTIFICATION } from '../actionTypes';
import type { TroubleshootingNotificationState } from '../types';

export const initTroubleshootingNotification = () => ({ type: TROUBLESHOOTING_NOTIFICATION.INIT });

export const setTroubleshootingNotification = (payload: Partial<TroubleshootingNotificationState>) => ({
	type: TROUBLESHOOTING_NOTIFICATION.SET,
	payload
});
