/*
 * Holds whether the workspace's version is supported. Each set replaces all four fields, so a
 * message left out is cleared, and the action's `type` isn't stored.
 */
import { SUPPORTED_VERSIONS } from '../actionTypes';
import type { AppAction } from '../appAction';
import type { SupportedVersionsState } from '../types';

export const initialState: SupportedVersionsState = { status: 'supported' };

export default function supportedVersions(state = initialState, action: AppAction): SupportedVersionsState {
	if (action.type !== SUPPORTED_VERSIONS.SET) return state;
	const { status, message, i18n, expiration } = action;
	return { status, message, i18n, expiration };
}
