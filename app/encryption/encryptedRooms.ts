/**
 * Which rooms are encrypted at this moment. The database may be as old as the last connection, or not know the room at
 * all, and somebody may have encrypted it since: before anything leaves in the clear the workspace itself has to have said
 * that it may.
 */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { E2E_ROOM_TYPES } from '@/lib/e2eConstants';
import type { ServerRoom } from '@/server/calls/rooms';
import { askWhetherEncrypted } from '@/server/calls/uploads';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { keptFor } from '@/server/keptFor';

type ToldRoom = Pick<ServerRoom, '_id' | 'encrypted'>;

/** So long an answer holds without a connection. Workspaces refuse those who ask too often. */
const FRESH = 2000;

/** What a workspace has told on the present connection. With the connection it ends to be certain. */
class ToldRooms {
	private readonly encrypted = new Map<string, boolean>();
	private isInStep = false;
	/** Those on their way, and those just answered. Three files sent at once need only one. */
	private readonly questions = new Map<string, Promise<boolean>>();
	/** Grows with each connection that is lost. */
	private losses = 0;

	constructor(private readonly workspace: ConnectedWorkspace) {
		// A connection that has fallen silent is replaced without ever closing.
		workspace.client.onStreamData('connecting', () => this.forget());
	}

	tell(rooms: readonly ToldRoom[]): void {
		for (const { _id, encrypted } of rooms) this.encrypted.set(_id, Boolean(encrypted));
	}

	/** The returned function is to be called when the database holds the state of all rooms as of now. */
	expectAll(): () => void {
		const { losses } = this;
		return () => {
			this.isInStep = losses === this.losses;
		};
	}

	async isEncrypted(rid: string): Promise<boolean> {
		if (await this.isKnownAsEncrypted(rid)) return true;
		const isInTouch = await this.isInTouch(rid);
		// The connection may just have told.
		if (await this.isKnownAsEncrypted(rid)) return true;
		const isToldNot = this.encrypted.has(rid) || (this.isInStep && (await this.stored(rid))?.encrypted === false);
		return isToldNot && isInTouch ? false : this.ask(rid);
	}

	/**
	 * A connection may have died without a word, while requests still get through. To make sure takes as long as a request,
	 * and isn't worth it where everybody could read along a few seconds ago.
	 */
	private async isInTouch(rid: string): Promise<boolean> {
		const { ddp } = this.workspace.client;
		if (!ddp.connected || Date.now() - ddp.lastPing < FRESH) return ddp.connected;
		const room = await this.stored(rid);
		return (!!room && !(room.t in E2E_ROOM_TYPES)) || ddp.probe(FRESH);
	}

	/** The database may be behind by a moment, or ahead of it. To encrypt needlessly does no harm. */
	async isKnownAsEncrypted(rid: string): Promise<boolean> {
		return !!(await this.stored(rid))?.encrypted || !!this.encrypted.get(rid);
	}

	private stored(rid: string): Promise<Subscription | null> {
		return getSubscriptionByRoomId(rid, this.workspace.database);
	}

	private ask(rid: string): Promise<boolean> {
		const known = this.questions.get(rid);
		if (known) return known;
		const asked = this.askAnew(rid);
		this.questions.set(rid, asked);
		const forget = () => this.questions.delete(rid);
		asked.then(() => setTimeout(forget, FRESH), forget);
		return asked;
	}

	private async askAnew(rid: string): Promise<boolean> {
		const { losses } = this;
		const encrypted = await askWhetherEncrypted(this.workspace, rid);
		if (losses === this.losses) this.tell([{ _id: rid, encrypted }]);
		return encrypted;
	}

	private forget(): void {
		this.losses += 1;
		this.isInStep = false;
		this.encrypted.clear();
	}
}

export const toldRooms = keptFor(workspace => new ToldRooms(workspace));

/** Rejects when the workspace has to be asked and doesn't tell. */
export const isRoomEncrypted = (rid: string, workspace: ConnectedWorkspace): Promise<boolean> =>
	toldRooms(workspace).isEncrypted(rid);
