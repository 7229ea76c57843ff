/*
 * Collects what is known about the delivery of notifications. Each set is laid over the state, so
 * fields missing from the payload keep their value, and an unchanged payload returns the same
 * state.
 */
import { TROUBLESHOOTING_NOTIFICATION } from '../actionTypes';
import type { AppAction } from '../appAction';
import { patch } from '../patch';
import type { TroubleshootingNotificationState } from '../types';

export const initialState: TroubleshootingNotificationState = {
	deviceNotificationEnabled: false,
	pushGatewayEnabled: false,
	defaultPushGateway: false,
	issuesWithNotifications: false
};

export default function troubleshootingNotification(
	state = initialState,
	action: AppAction
): TroubleshootingNotificationState {
	return action.type === TROUBLESHOOTING_NOTIFICATION.SET ? patch(state, action.payload) : state;
}
