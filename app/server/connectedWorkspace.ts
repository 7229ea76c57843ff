import { getDatabase } from '@/database/manager';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';
import { fewAtATime } from '@/lib/waits/fewAtATime';
import { store } from '@/store/holder';
import type { PublicSettings } from '@/store/publicSettings';
import type { RootState } from '@/store/rootReducer';
import { isAddingBeside } from '@/store/selectors';
import { CatchUps } from './catchUps';
import { createClient } from './createClient';
import type { AppClient } from './sdk/client';
import { ServerCalls } from './serverCalls';
import { hearEvents, type StreamEvents, subscribeToEvents } from './streamEvents';

/** How long the app's own connection waits before it opens again after a loss. */
const REOPEN_DELAY = 5000;

/** The one in use. */
let current: ConnectedWorkspace | null = null;

/**
 * A workspace from its selection until the user leaves it, with all that work for it needs. Work takes this object when
 * it begins and keeps it: the user may switch to another workspace before the work is done. Once the workspace is left,
 * its calls fail, and its database still takes what is written.
 */
export class ConnectedWorkspace extends ServerCalls {
	version = '';
	readonly client: AppClient;
	/** What is shown of the workspace and has to be brought up to date after each login. */
	readonly catchUps: CatchUps;
	/** For quotes, previews and the like. All that others don't wait for has few connections, so that messages get through. */
	readonly aside = fewAtATime(2);
	private readonly toApps = fewAtATime(3, 'oldest');
	private readonly turnsOfApps = new Map<string, ReturnType<typeof fewAtATime>>();
	private readonly endings = new Set<() => void>();
	private readonly followed = new Set<StreamEvents<ConnectedWorkspace>>();
	private ownSettings: PublicSettings = {};
	/** What the store held when the user left the workspace. */
	private last?: RootState;

	/** By its address. */
	constructor(readonly server: string) {
		super();
		this.client = createClient(server, REOPEN_DELAY);
		this.catchUps = new CatchUps(this.client);
		this.client.onStreamData('close', () => this.catchUps.wait());
		this.takeNote();
		this.onLeave(store.subscribe(() => this.takeNote()));
	}

	get database(): WorkspaceDatabase {
		return getDatabase(this.server);
	}

	/** Only then may the work's result be shown: the store holds the workspace in use. */
	readonly isCurrent = (): boolean => current === this;

	/** Hears these events from now on, however often it is asked: for what runs after every login. */
	async follow(table: StreamEvents<ConnectedWorkspace>): Promise<void> {
		if (!this.followed.has(table)) hearEvents(this.client, table, this);
		this.followed.add(table);
		await subscribeToEvents(this.client, table, this);
	}

	/** An app may be slow, or never answer, and the others have room beside it. */
	inTurnOfApp<Result>(appId: string, work: () => Promise<Result>): Promise<Result> {
		const turns = this.turnsOfApps.get(appId) ?? fewAtATime(2, 'oldest');
		this.turnsOfApps.set(appId, turns);
		return turns(() => this.toApps(work));
	}

	/** Does the work after this time, unless the user leaves first. The returned function calls it off too. */
	later(wait: number, work: () => unknown): () => void {
		const timer = setTimeout(() => {
			forget();
			work();
		}, wait);
		const forget = this.onLeave(() => clearTimeout(timer));
		return () => {
			forget();
			clearTimeout(timer);
		};
	}

	/** For what has to be finished or called off at that moment. The returned function makes this forgotten. */
	onLeave(end: () => void): () => void {
		this.endings.add(end);
		return () => this.endings.delete(end);
	}

	/** Resolves once the connection has closed; all the rest happens at once. */
	async leave(): Promise<void> {
		if (this.isCurrent()) current = null;
		this.client.abort();
		this.catchUps.end();
		this.last ??= store.getState();
		for (const end of this.endings) {
			try {
				end();
			} catch (error) {
				log(error);
			}
		}
		this.endings.clear();
		await this.client.disconnect();
	}

	/** Also after the user has left. */
	protected override get told() {
		return this.last ?? super.told;
	}

	override get settings(): PublicSettings {
		return this.ownSettings;
	}

	/**
	 * The store goes over to the next workspace before this one is left. The settings of one that is being added are there
	 * even earlier.
	 */
	private takeNote(): void {
		const state = store.getState();
		if (state.server.server !== this.server) return;
		this.version = state.server.version;
		if (!isAddingBeside(this.server)(state)) this.ownSettings = state.settings;
	}

	protected clientOfNow(): AppClient {
		return this.client;
	}
}

/** Makes this workspace the one in use. The one before has to be left by itself. */
export function openWorkspace(server: string): ConnectedWorkspace {
	current = new ConnectedWorkspace(server);
	return current;
}

export const currentWorkspace = (): ConnectedWorkspace | null => current;

/** The one in use, for work that makes no sense without. Ask for it once, before the work waits for anything. */
export function connectedWorkspace(): ConnectedWorkspace {
	if (!current) throw new Error('No workspace is connected');
	return current;
}
