import { CalledOff } from '@/lib/waits/CalledOff';
import { withLimit } from '@/lib/waits/withLimit';
import { NoAnswerError } from '@/platform/lostNetwork';
import { Silence } from './answerLimit';
import type { LoginResult } from './credentials';
import { DDPDriver, type DriverOptions, type StreamHandle } from './driver';
import type { Listener } from './emitter';
import type { Api, ApiOptions, RequestOptions } from './restClient';
import type { Subscription } from './socket';
import { ApiCorvaneChat } from './workspaceApi';

/** How much longer than a request a ping may take. */
const PONG_LIMIT = 2000;

/** In milliseconds. The realtime connection takes longer to notice by itself that it is dead. */
const DOUBT = 5000;

const Protocols = { MQTT: 'mqtt', DDP: 'ddp' };

export interface ClientOptions extends ApiOptions, Omit<DriverOptions, 'host' | 'logger'> {
	readonly protocol?: string;
}

export function requireKnownProtocol(protocol: string): void {
	if (protocol === Protocols.DDP) return;
	throw new Error(`Invalid Protocol: ${protocol}, valids: ${Object.keys(Protocols).join(',')}`);
}

/** A session with one workspace: its REST interface and its realtime connection behind one login. */
export class CorvaneChatClient extends ApiCorvaneChat {
	readonly ddp: DDPDriver;
	/** Grows with each login that got no answer: a workspace that is merely slow has to get through in the end. */
	private resumeLimit: number = Silence.BRIEF;
	/** The network has failed without a word, and with it the requests of that time. */
	private hasLostRequests = false;

	constructor({ protocol = Protocols.DDP, client, ...options }: ClientOptions) {
		super({ ...options, client });
		requireKnownProtocol(protocol);
		this.ddp = new DDPDriver(options);
		void this.ddp.onStreamData('connecting', (hasBeenSilent: boolean) => {
			if (!hasBeenSilent) return;
			this.hasLostRequests = true;
			void this.client.dropDeadConnections(true);
		});
	}

	/** The workspace's host and path, without the scheme. */
	get url(): string {
		return this.ddp.config.host;
	}

	/** Signs in to the REST interface, and with the token it gives to the realtime connection. */
	override async login(credentials: object, extra?: object, options?: RequestOptions): Promise<LoginResult> {
		const resumed = this.goesOnWith(credentials);
		const pong = this.ddp.connected && this.ddp.probe(Silence.USUAL);
		const { authToken } = await ('resume' in credentials
			? this.takeUpSession(credentials, extra, options)
			: this.signIn(credentials, extra, options));
		// The network carries requests, so a realtime connection that stays silent is dead.
		if (pong && !(await withLimit(pong, PONG_LIMIT))) await this.ddp.reopenNow();
		await this.connect();
		// A new connection brings a login of its own, for which this one has been given up.
		if (options?.signal?.aborted) throw new Error('Aborted');
		return (await resumed) ?? this.resume({ token: authToken });
	}

	/**
	 * After a lost connection both halves go on with the token that they had. Somebody may be waiting to hear from the
	 * realtime one, as in a call, so it doesn't wait for the other.
	 */
	private async goesOnWith(credentials: object): Promise<LoginResult | undefined> {
		const token = this.currentLogin?.authToken;
		if (!token || !this.ddp.connected || !('resume' in credentials) || credentials.resume !== token) return undefined;
		return this.resume({ token }).catch(() => undefined);
	}

	private async takeUpSession(...[credentials, extra, options]: Parameters<CorvaneChatClient['login']>) {
		const silence = this.resumeLimit;
		await (silence > Silence.BRIEF ? this.client.dropDeadConnections() : this.client.cleaning);
		try {
			const login = await this.signIn(credentials, extra, { ...options, silence });
			this.resumeLimit = Silence.BRIEF;
			if (this.hasLostRequests) this.dropLostRequests(silence);
			this.hasLostRequests = false;
			return login;
		} catch (error) {
			if (error instanceof NoAnswerError) this.resumeLimit = Math.min(2 * silence, Silence.USUAL);
			throw error;
		}
	}

	/** Who waits long for an answer learns soon when the network has failed without a word. */
	async whileAlive<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
		const doubt = setTimeout(() => void this.checkConnection(), DOUBT);
		try {
			return await ask();
		} finally {
			clearTimeout(doubt);
		}
	}

	/** For after a request without an answer: what has swallowed it may have done the same to the realtime connection. */
	async replaceDeadConnections(): Promise<void> {
		void this.ddp.probe().then(isAlive => (isAlive ? undefined : this.ddp.reopenNow()));
		await this.client.dropDeadConnections();
	}

	async checkConnection(): Promise<void> {
		if (this.ddp.connected && !(await this.ddp.probe())) await this.ddp.reopenNow();
	}

	/** Signs the realtime connection in, and opens it first when need be. */
	resume({ token }: { readonly token: string }): Promise<LoginResult> {
		return this.ddp.login({ token });
	}

	/** A login that was under way when the user left mustn't bring the connection back. */
	async connect(): Promise<DDPDriver> {
		if (this.controller.signal.aborted) throw new CalledOff();
		return this.ddp.connect();
	}

	disconnect(): Promise<void> {
		return this.ddp.disconnect();
	}

	checkAndReopen(): Promise<unknown> {
		return this.ddp.checkAndReopen();
	}

	onStreamData(event: string, listener: Listener): StreamHandle {
		return this.ddp.onStreamData(event, listener);
	}

	onMessage(...args: Parameters<DDPDriver['onMessage']>): StreamHandle {
		return this.ddp.onMessage(...args);
	}

	subscribe(name: string, key: string, ...args: unknown[]): Promise<Subscription | undefined> {
		return this.ddp.subscribe(name, key, ...args);
	}

	subscribeRaw(...args: Parameters<DDPDriver['subscribeRaw']>): Promise<Subscription | undefined> {
		return this.ddp.subscribeRaw(...args);
	}

	subscribeRoom(rid: string, ...args: unknown[]): Promise<(Subscription | undefined)[]> {
		return this.ddp.subscribeRoom(rid, ...args);
	}

	subscribeNotifyAll(): Promise<(Subscription | undefined)[]> {
		return this.ddp.subscribeNotifyAll();
	}

	subscribeLoggedNotify(): Promise<(Subscription | undefined)[]> {
		return this.ddp.subscribeLoggedNotify();
	}

	subscribeNotifyUser(): Promise<(Subscription | undefined)[]> {
		return this.ddp.subscribeNotifyUser();
	}

	unsubscribe(subscription: Pick<Subscription, 'id'>): Promise<unknown> {
		return this.ddp.unsubscribe(subscription);
	}

	unsubscribeAll(): Promise<void> {
		return this.ddp.unsubscribeAll();
	}

	methodCall(method: string, ...params: unknown[]): Promise<unknown> {
		return this.ddp.methodCall(method, ...params);
	}
}

/**
 * A client as the app uses it: without the ready-made requests of unattended ones, which know neither encryption nor drafts
 * nor a second try. `services/messages/sending/sendMessage` writes messages.
 */
export type AppClient = Omit<CorvaneChatClient, Exclude<keyof ApiCorvaneChat, keyof Api>>;
