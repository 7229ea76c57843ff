/*
 * Makes the actions that set or remove feedback by `msgId`, or clear it all.
 */
import { IN_APP_FEEDBACK } from '../actionTypes';

export const setInAppFeedback = (msgId: string) => ({ type: IN_APP_FEEDBACK.SET, msgId });

export const removeInAppFeedback = (msgId: string) => ({ type: IN_APP_FEEDBACK.REMOVE, msgId });

export const clearInAppFeedback = () => ({ type: IN_APP_FEEDBACK.CLEAR });
