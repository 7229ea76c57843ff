/** The keys of encrypted rooms, as those who lock and unlock messages need them. */
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

export interface RoomKey {
	readonly keyID: string;
	/** As the key itself names its cipher: "A256GCM" or "A128CBC". */
	readonly algorithm: string;
	readonly roomKey: Uint8Array<ArrayBuffer>;
	/** The key as the members pass it on: a JWK, to the byte. */
	readonly sessionKeyExportedString: string;
}

export interface RoomKeyring {
	readonly workspace: ConnectedWorkspace;
	readonly roomId: string;
	/** The key that bears this id, be it the room's current one or an earlier one. */
	find(keyID: string): Promise<RoomKey | null>;
	/** For quotes from another room. */
	ofRoom(rid: string): Promise<RoomKeyring | null>;
}
