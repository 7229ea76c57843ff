/*
 * Makes the actions that start and stop encryption, set its state and pass on a password to decode
 * the key.
 */
import { ENCRYPTION } from '../actionTypes';

export const encryptionInit = () => ({ type: ENCRYPTION.INIT });

export const encryptionStop = () => ({ type: ENCRYPTION.STOP });

/**
 * `encryptionSet(true)` still carries a banner, the default one, whereas `encryptionSetBanner`
 * says nothing of `enabled`.
 */
export const encryptionSet = (enabled = false, banner = '') => ({ type: ENCRYPTION.SET, enabled, banner });

export const encryptionSetBanner = (banner = '') => ({ type: ENCRYPTION.SET_BANNER, banner });

export const encryptionDecodeKey = (password: string) => ({ type: ENCRYPTION.DECODE_KEY, password });

export const encryptionDecodeKeyFailure = () => ({ type: ENCRYPTION.DECODE_KEY_FAILURE });
