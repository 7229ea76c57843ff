/*
 * Makes the action for the supported versions, copying four named fields so that others stay out.
 */
import { SUPPORTED_VERSIONS } from '../actionTypes';
import type { SupportedVersionsState } from '../types';

export const setSupportedVersions = ({ status, message, i18n, expiration }: SupportedVersionsState) => ({
	type: SUPPORTED_VERSIONS.SET,
	status,
	message,
	i18n,
	expiration
});
