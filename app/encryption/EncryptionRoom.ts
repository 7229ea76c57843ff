/**
 * The key of one encrypted room, as long as the user is signed in. A member gets it from another one, through the
 * workspace, which can't read it; the first member makes it.
 */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { OldRoomKey } from '@/database/models/values';
import type { Subscription } from '@/database/models/workspace/Subscription';
import log from '@/lib/log';
import { retryDelay } from '@/lib/waits/retryDelay';
import { sleep } from '@/lib/waits/sleep';
import {
	e2eAcceptSuggestedGroupKey,
	e2eGetUsersOfRoomWithoutKey,
	e2eRejectSuggestedGroupKey,
	e2eRequestRoomKey,
	e2eResetRoomKey,
	e2eSetRoomKeyID,
	e2eUpdateGroupKey,
	provideUsersSuggestedGroupKeys,
	type SuggestedKey,
	type WaitingMember
} from '@/server/calls/encryption';
import { carriedOut } from '@/server/calls/reply';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { isRefusal } from '@/store/callFailure';
import type { KeySession } from './KeySession';
import { keyIdIn } from './primitives';
import {
	createNewRoomKey,
	exportRoomKey,
	importPublicKey,
	importRoomKey,
	type RoomKey,
	type RoomKeyring
} from './roomKey';
import { holdsPair } from './userKeys';

/** Before that, the ids of all keys are the same. */
const hasOwnIds = (workspace: ConnectedWorkspace): boolean => workspace.isAtLeast('7.0.0');

/** Asking the members again sooner would only repeat the question to the same people. */
const REQUEST_INTERVAL = 5000;

/** In milliseconds. */
const LONGEST_HESITATION = 500;
const QUICKER_KEY = 5000;

export class EncryptionRoom implements RoomKeyring {
	/** Locks what is written now. */
	current: RoomKey | null = null;
	subscription: Subscription | null = null;
	/** What the subscription said of the keys when the current one was chosen. */
	private basis = '';
	private hasUnread = false;
	private readWith = '';
	/**
	 * A key that was made here, as long as the subscription doesn't tell of it. This device may have the only copy, so a
	 * room's first key is noted in the database, under the user's own: the app may be closed before anybody else has it.
	 */
	private made: RoomKey | null = null;
	/** Whether the workspace has taken that key for the room's. Its answer may have been lost. */
	private isMadeTaken = false;
	/** Those that were in use since the login, by their ids. */
	private readonly known = new Map<string, RoomKey>();
	/** By their encrypted text, so that none is decrypted twice. Nothing for one that can't be read. */
	private readonly imported = new Map<string, Promise<RoomKey | null>>();
	private running?: Promise<void>;
	private readonly waiting: ((key: RoomKey) => void)[] = [];
	private lastRequest = Number.NEGATIVE_INFINITY;
	/** An offered key that can't be read, or that the workspace wouldn't let the user accept. */
	private refusedOffer?: string;
	private acceptedOffer?: string;
	/** In milliseconds. */
	private lastPause = 0;
	private callOffRetry = () => {};
	private answering?: Promise<void>;

	constructor(
		readonly roomId: string,
		private readonly session: KeySession,
		readonly ofRoom: (rid: string) => Promise<EncryptionRoom | null>
	) {}

	get workspace(): ConnectedWorkspace {
		return this.session.workspace;
	}

	hasSessionKey(): boolean {
		return this.current !== null;
	}

	/** Before anything is read in the room. Never rejects. */
	async lookUp(): Promise<void> {
		this.subscription ??= await getSubscriptionByRoomId(this.roomId, this.workspace.database);
	}

	/**
	 * Finds the room's key for writing, or does what brings it. Whoever comes while it runs waits for the same end. Never
	 * rejects.
	 */
	handshake(): Promise<void> {
		this.running ??= this.settle()
			.catch(log)
			.finally(() => {
				this.running = undefined;
			});
		return this.running;
	}

	/** Resolves as soon as there is one, however long that takes. */
	async keyForWriting(): Promise<RoomKey> {
		await this.handshake();
		return this.current ?? new Promise(resolve => this.waiting.push(resolve));
	}

	async find(keyID: string): Promise<RoomKey | null> {
		const known = this.known.get(keyID);
		if (known) return known;
		const { oldRoomKeys, E2EKey, E2ESuggestedKey } = this.subscription ?? {};
		const old = oldRoomKeys?.find(({ e2eKeyId }) => e2eKeyId === keyID)?.E2EKey;
		// An offered key reads before the workspace knows that it is accepted.
		const encrypted = old ?? [E2EKey, E2ESuggestedKey].find(key => key && keyIdIn(key) === keyID);
		return encrypted ? this.import(encrypted) : null;
	}

	/** Something has come that no key opens. */
	missKey(): void {
		this.hasUnread = true;
		void this.handshake();
	}

	/** Whether there is a point in reading again what no key opened so far. */
	takeNews(): boolean {
		const { oldRoomKeys = [], E2EKey, E2ESuggestedKey } = this.subscription ?? {};
		const keys = [E2EKey, E2ESuggestedKey, ...(oldRoomKeys ?? []).map(({ e2eKeyId }) => e2eKeyId)].join();
		const hasNews = this.hasUnread || keys !== this.readWith;
		this.hasUnread = false;
		this.readWith = keys;
		return hasNews;
	}

	/**
	 * Another member lacks this key. They ask in several ways at once, and all who are online are asked: one look serves
	 * all who wait, and whoever comes a moment later finds nothing left to do.
	 */
	async provideKeyToUser(keyID: string): Promise<void> {
		if (this.current?.keyID !== keyID) return;
		this.answering ??= sleep(Math.random() * LONGEST_HESITATION).then(() => {
			this.answering = undefined;
			return this.encryptKeyForOtherParticipants();
		});
		await this.answering;
	}

	/** Never rejects. */
	async encryptKeyForOtherParticipants(): Promise<void> {
		if (this.current) await this.handOut(this.current).catch(log);
	}

	/** Leaves out those whose public key can't be used. */
	async encryptGroupKeyForParticipantsWaitingForTheKeys(
		users: readonly WaitingMember[]
	): Promise<readonly SuggestedKey[] | undefined> {
		return this.current ? this.encryptFor(users, this.current) : undefined;
	}

	/**
	 * Replaces the key for everybody. What was written before stays readable for those who have the old one. Nothing changes
	 * unless the workspace agrees: rejects when it refuses, and resolves with nothing when the user has no key or has called
	 * it off.
	 */
	async resetRoomKey(): Promise<{ readonly e2eKeyId: string; readonly e2eKey: string } | undefined> {
		const { publicKey, workspace } = this.session;
		if (!publicKey) return undefined;
		const key = await createNewRoomKey(this.workspace);
		const e2eKey = await exportRoomKey(key, await importPublicKey(publicKey));
		this.session.ensureOn();
		if (!(await carriedOut(e2eResetRoomKey(this.roomId, e2eKey, key.keyID, workspace)))) return undefined;
		this.made = key;
		this.isMadeTaken = true;
		this.use(key);
		return { e2eKeyId: key.keyID, e2eKey };
	}

	/** What comes meanwhile finds the room busy, and nothing else may come for a long time. */
	private async settle(): Promise<void> {
		await this.lookUp();
		let told: string;
		do {
			told = this.told;
			try {
				await this.establish();
				this.lastPause = 0;
			} catch (error) {
				log(error);
				this.tryAgain();
			}
		} while (told !== this.told);
	}

	/** What has failed may succeed in a moment, and nothing else may happen in the room for a long time. */
	private tryAgain(): void {
		if (!this.session.isOn) return;
		this.callOffRetry();
		this.lastPause = retryDelay(this.lastPause);
		this.callOffRetry = this.workspace.later(this.lastPause, () => this.handshake());
	}

	/** All that decides which key is the current one. */
	private get told(): string {
		const { encrypted, e2eKeyId, E2EKey, E2ESuggestedKey } = this.subscription ?? {};
		return [this.session.isReady, encrypted, e2eKeyId, E2EKey, E2ESuggestedKey].join(' ');
	}

	private async establish(): Promise<void> {
		const { session, roomId } = this;
		const subscription = await getSubscriptionByRoomId(roomId, session.workspace.database);
		this.subscription = subscription;
		if (!subscription?.encrypted || !session.privateKey) return;
		const { told } = this;
		if (this.current && told === this.basis) return;

		this.basis = told;
		// Offers are for who has no key: any member can make one, and it would take the place of a good one.
		const key = (await this.readOwnCopy(subscription)) ?? (session.isReady ? await this.takeOffer(subscription) : null);
		if (key) {
			if (this.made) await this.forgetMade();
			return this.use(key);
		}
		this.current = null;
		if (!session.isReady) return;
		this.made ??= await this.notedKey();
		const { made } = this;
		const { e2eKeyId } = subscription;
		if (!e2eKeyId) return this.createRoomKey();
		if (made?.keyID === e2eKeyId && (this.isMadeTaken || hasOwnIds(this.workspace))) return this.handOutAndUse(made);
		this.requestRoomKey(e2eKeyId);
		if (made?.keyID !== e2eKeyId) return;
		// The room's key may be another member's, who would hand it out at once.
		this.workspace.later(QUICKER_KEY, () => {
			this.isMadeTaken = this.made === made;
			return this.handshake();
		});
	}

	private use(key: RoomKey): void {
		this.current = key;
		this.known.set(key.keyID, key);
		for (const write of this.waiting.splice(0)) write(key);
	}

	/**
	 * Nothing is written with a key before the workspace holds a copy for its maker: the room would be locked for everybody as
	 * soon as this device forgets it. When it fails, the next handshake tries again.
	 */
	private async handOutAndUse(key: RoomKey): Promise<void> {
		await this.handOut(key);
		this.use(key);
	}

	/** Rejects when the workspace doesn't answer: then the offer still stands. */
	private async takeOffer({ E2ESuggestedKey: offer, e2eKeyId }: Subscription): Promise<RoomKey | null> {
		if (!offer || offer === this.refusedOffer) return null;
		const key = await this.import(offer);
		this.session.ensureOn();
		const { workspace } = this.session;
		const isOfRoom = key && (!e2eKeyId || key.keyID === e2eKeyId) && !this.isForged(key);
		if (isOfRoom && offer === this.acceptedOffer) return key;
		try {
			if (isOfRoom && (await carriedOut(e2eAcceptSuggestedGroupKey(this.roomId, workspace)))) {
				this.acceptedOffer = offer;
				return key;
			}
		} catch (error) {
			if (!isRefusal(error)) throw error;
			log(error);
		}
		// It may be for another device, where the user has begun anew.
		const isForUser = key || (await holdsPair(this.session));
		this.refusedOffer = offer;
		// Now the other members know that the user still waits.
		if (isForUser) await e2eRejectSuggestedGroupKey(this.roomId, workspace).catch(log);
		return null;
	}

	private async readOwnCopy({ E2EKey, e2eKeyId }: Subscription): Promise<RoomKey | null> {
		const key = E2EKey ? await this.import(E2EKey) : null;
		// After a change the old copy may still be there.
		if (!key || (e2eKeyId && key.keyID !== e2eKeyId)) return null;
		return this.isForged(key) ? (this.known.get(key.keyID) ?? null) : key;
	}

	/** An id never changes its key. Whoever has made another one for it could read what is written from then on. */
	private isForged({ keyID, sessionKeyExportedString }: RoomKey): boolean {
		const known = hasOwnIds(this.workspace) && this.known.get(keyID);
		return !!known && known.sessionKeyExportedString !== sessionKeyExportedString;
	}

	private import(encrypted: string): Promise<RoomKey | null> {
		const { privateKey } = this.session;
		if (!privateKey) return Promise.resolve(null);
		const known = this.imported.get(encrypted);
		if (known) return known;
		const importing = importRoomKey(encrypted, privateKey).catch((cause: unknown) => {
			log(new Error('A room key could not be read', { cause }));
			return null;
		});
		this.imported.set(encrypted, importing);
		return importing;
	}

	/** For a room that has none yet. */
	private async createRoomKey(): Promise<void> {
		const { session, roomId } = this;
		// The workspace may have taken the one before without our hearing of it.
		const isNew = !this.made;
		const key = this.made ?? (await createNewRoomKey(this.workspace));
		this.made = key;
		const copy = await exportRoomKey(key, await importPublicKey(session.publicKey ?? ''));
		session.ensureOn();
		await this.notes.set(this.noteName, copy);
		try {
			if (!(await carriedOut(e2eSetRoomKeyID(roomId, key.keyID, session.workspace)))) return;
		} catch (error) {
			if (!isRefusal(error)) throw error;
			log(error);
			// Another member was quicker, unless it was this device and the answer got lost.
			if (isNew) await this.forgetMade();
			return;
		}
		this.isMadeTaken = true;
		await this.handOutAndUse(key);
	}

	private async forgetMade(): Promise<void> {
		await this.notes.remove(this.noteName);
		this.made = null;
		this.isMadeTaken = false;
	}

	private get notes() {
		return this.workspace.database.localStorage;
	}

	private get noteName(): string {
		return `first key of ${this.roomId}`;
	}

	private async notedKey(): Promise<RoomKey | null> {
		const copy = await this.notes.get<string>(this.noteName);
		return copy ? this.import(copy) : null;
	}

	private requestRoomKey(keyID: string): void {
		const now = performance.now();
		if (now - this.lastRequest < REQUEST_INTERVAL) return;
		this.lastRequest = now;
		// Whoever holds the key also looks by themselves for those who wait.
		e2eRequestRoomKey(this.roomId, keyID, this.session.workspace).catch(() => {});
	}

	private async handOut(key: RoomKey): Promise<void> {
		const { roomId, session } = this;
		const { workspace } = session;
		const isOffered = workspace.isAtLeast('7.0.0');
		const { success, users = [] } = await e2eGetUsersOfRoomWithoutKey(roomId, workspace);
		if (!success) throw new Error('The workspace has not said who lacks the key');
		const waiting: WaitingMember[] = users.map(({ _id, e2e }) => ({ _id, public_key: e2e?.public_key }));
		// Not every workspace counts whoever asks among them.
		if (key === this.made && !waiting.some(({ _id }) => _id === session.userId)) {
			waiting.push({ _id: session.userId, public_key: session.publicKey ?? undefined });
		}
		const keys = await this.encryptFor(waiting, key, isOffered);
		session.ensureOn();
		if (!keys.length) return;
		if (isOffered) await carriedOut(provideUsersSuggestedGroupKeys({ [roomId]: keys }, workspace));
		else await Promise.all(keys.map(one => carriedOut(e2eUpdateGroupKey(one._id, roomId, one.key, workspace))));
	}

	private async encryptFor(users: readonly WaitingMember[], key: RoomKey, withOldKeys = true): Promise<SuggestedKey[]> {
		const old = withOldKeys ? await this.exportOldRoomKeys(key) : [];
		const keys = await Promise.all(users.map(user => encryptForUser(user, key, old).catch(log)));
		return keys.flatMap(one => one ?? []);
	}

	/**
	 * The room's earlier keys, as far as the user can read them. Whoever gets them has no others any more, so none may be
	 * missing: right after a change of the key, the one before it still stands where the new one belongs.
	 */
	private async exportOldRoomKeys({ keyID }: RoomKey): Promise<readonly ReadableOldKey[]> {
		const { oldRoomKeys, E2EKey = '' } = this.subscription ?? {};
		const own = E2EKey && { e2eKeyId: keyIdIn(E2EKey), E2EKey, ts: new Date() };
		const known = oldRoomKeys ?? [];
		const isReplaced = own && ![keyID, ...known.map(({ e2eKeyId }) => e2eKeyId)].includes(own.e2eKeyId);
		const entries = isReplaced ? [...known, own] : known;
		const keys = await Promise.all(entries.map(({ E2EKey }) => this.import(E2EKey)));
		return entries.flatMap((entry, index) => {
			const key = keys[index];
			return key ? { entry, key: { ...key, keyID: entry.e2eKeyId } } : [];
		});
	}
}

interface ReadableOldKey {
	readonly entry: OldRoomKey;
	readonly key: RoomKey;
}

/** Nothing for a user without a public key. */
async function encryptForUser(
	{ _id, public_key: text }: WaitingMember,
	key: RoomKey,
	old: readonly ReadableOldKey[]
): Promise<SuggestedKey | undefined> {
	if (!text) return undefined;
	const publicKey = await importPublicKey(text);
	const oldKeys = await Promise.all(
		old.map(async one => ({ ...one.entry, E2EKey: await exportRoomKey(one.key, publicKey) }))
	);
	return { _id, key: await exportRoomKey(key, publicKey), ...(oldKeys.length && { oldKeys }) };
}
