/** For tests: the keys of a room, as a member of it has them. */
import { createStore } from 'redux';
import { openWorkspace } from '@/server/connectedWorkspace';
import { initStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import type { RoomKey, RoomKeyring } from './roomKey';

initStore(createStore(rootReducer));

const bytes = Uint8Array.from({ length: 32 }, (_, index) => index);

export const gcmKey: RoomKey = {
	keyID: '3f0f2f8e-5d5c-4f3a-9d7e-0a1b2c3d4e5f',
	algorithm: 'A256GCM',
	roomKey: bytes,
	sessionKeyExportedString: ''
};

export const cbcKey: RoomKey = {
	keyID: '0a1b2c3d4e5f',
	algorithm: 'A128CBC',
	roomKey: bytes.slice(0, 16),
	sessionKeyExportedString: ''
};

/** @param others The keys of further rooms of this member. */
export function keyringOf(
	roomId: string,
	keys: readonly RoomKey[],
	others: Readonly<Record<string, readonly RoomKey[]>> = {},
	workspace = openWorkspace('https://chat.example')
): RoomKeyring {
	return {
		workspace,
		roomId,
		find: async id => keys.find(({ keyID }) => keyID === id) ?? null,
		ofRoom: async rid => (others[rid] ? keyringOf(rid, others[rid], others, workspace) : null)
	};
}
