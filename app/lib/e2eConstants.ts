import { SHORT_LINK_HOST } from './buildSettings';

/** The type (`t`) of an encrypted message. */
export const E2E_MESSAGE_TYPE = 'e2e';

/** How far the decryption of a message or an attachment has come; an encrypted message without it is pending. */
export const E2E_STATUS = { PENDING: 'pending', DONE: 'done' } as const;

export const E2E_BANNER_TYPE = { REQUEST_PASSWORD: 'REQUEST_PASSWORD', SAVE_PASSWORD: 'SAVE_PASSWORD' } as const;

/** The room types that can be encrypted, for look-up by a room's type. */
export const E2E_ROOM_TYPES: Readonly<Record<string, string>> = { d: 'd', p: 'p' };

/** The guide for people who want to know what encryption does for them. */
export const LEARN_MORE_E2EE_URL = `https://${SHORT_LINK_HOST}/i/e2ee-guide`;
