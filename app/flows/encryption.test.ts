/**
 * Several people with a device each: every one of them is the whole app, with a store, databases and keys of its own. The
 * workspace between them sees only what is encrypted.
 */
import type * as Manager from '@/database/manager';
import type * as Preferences from '@/database/userPreferences';
import type * as Service from '@/encryption/Encryption';
import type * as Sending from '@/services/messages/sendMessage';
import type * as Actions from '@/store/actions/encryption';
import type * as Holder from '@/store/holder';
import { startWorkspace, type Workspace, type WorkspaceOptions } from '../../workspace/startWorkspace';
import type * as Flows from './testFlows';

jest.setTimeout(60_000);

// Expo sets a trap under this name for wrong imports, and a second copy of it would step into it.
Object.assign(globalThis, { __fbBatchedBridgeConfig: undefined });

let workspace: Workspace;
let devices: Device[] = [];

const PEOPLE = ['alice', 'bob', 'carol'].map(username => ({
	username,
	name: username,
	password: `${username}-demo`,
	roles: username === 'alice' ? ['user', 'admin'] : ['user']
}));

async function open(options: WorkspaceOptions = {}) {
	workspace = await startWorkspace({
		report: () => {},
		people: PEOPLE,
		settings: { E2E_Enable: true },
		rooms: [{ _id: 'P', name: 'plans', type: 'p', members: ['alice', 'bob'], encrypted: true }],
		...options
	});
}

afterEach(async () => {
	for (const { flows } of devices) await flows.endFlows();
	devices = [];
	await workspace.close();
});

/** All modules anew. */
class Device {
	flows!: typeof Flows;
	private holder!: typeof Holder;
	private manager!: typeof Manager;
	private sending!: typeof Sending;
	actions!: typeof Actions;
	service!: typeof Service;
	preferences!: typeof Preferences;

	constructor(readonly username: string) {
		jest.isolateModules(() => {
			this.flows = require('./testFlows');
			this.holder = require('@/store/holder');
			this.manager = require('@/database/manager');
			this.sending = require('@/services/messages/sendMessage');
			this.actions = require('@/store/actions/encryption');
			this.service = require('@/encryption/Encryption');
			this.preferences = require('@/database/userPreferences');
		});
		devices.push(this);
	}

	get store() {
		return this.holder.store;
	}

	get state() {
		return this.store.getState().encryption;
	}

	async signIn(): Promise<this> {
		await this.flows.startFlows();
		await this.flows.signInTo(workspace, this.username);
		await this.flows.until(({ encryption }) => encryption.banner || encryption.enabled);
		return this;
	}

	stored(key: string): string | null {
		return this.preferences.default.getString(`${workspace.url}-VQ_E2E_${key}`);
	}

	async send(text: string, rid = 'P'): Promise<void> {
		const { id, username } = this.store.getState().login.user;
		await this.sending.sendMessage(rid, text, undefined, { id, username });
	}

	/** What the device shows of the room's messages. */
	async texts(rid = 'P'): Promise<(string | null | undefined)[]> {
		const rows = await this.manager.activeDatabase().get('messages').query().fetch();
		return rows
			.filter(row => row.subscription.id === rid && row.t === 'e2e')
			.sort((one, other) => Number(one.ts) - Number(other.ts))
			.map(({ msg, e2e }) => (e2e === 'done' ? msg : null));
	}

	async sees(text: string, rid = 'P'): Promise<void> {
		await eventually(async () => expect(await this.texts(rid)).toContain(text));
	}
}

async function eventually(check: () => Promise<void> | void): Promise<void> {
	const end = Date.now() + 15_000;
	for (;;) {
		try {
			return await check();
		} catch (error) {
			if (Date.now() > end) throw error;
			await new Promise(resolve => setTimeout(resolve, 50));
		}
	}
}

test('members read each other, the workspace none of it, and a second device opens with the password', async () => {
	await open();
	const alice = await new Device('alice').signIn();
	const bob = await new Device('bob').signIn();
	alice.flows.shorten(10_000, 300);
	expect(alice.state).toEqual({ enabled: true, banner: 'SAVE_PASSWORD', failure: false });

	await eventually(async () => {
		expect((await alice.service.Encryption.getRoomInstance('P'))?.hasSessionKey()).toBe(true);
	});
	await alice.send('Meet at the harbour');
	await bob.sees('Meet at the harbour');
	await bob.send('Bring the lantern');
	await alice.sees('Bring the lantern');
	const held = JSON.stringify([workspace.records.messages.of('P'), workspace.records.rooms.all()]);
	expect(held).not.toMatch(/harbour|lantern/);

	const tablet = await new Device('alice').signIn();
	expect(tablet.state).toEqual({ enabled: false, banner: 'REQUEST_PASSWORD', failure: false });
	await eventually(async () => expect(await tablet.texts()).toEqual([null]));
	tablet.store.dispatch(tablet.actions.encryptionDecodeKey('wrong'));
	await tablet.flows.until(({ encryption }) => encryption.failure);
	tablet.store.dispatch(tablet.actions.encryptionDecodeKey(alice.stored('RANDOM_PASSWORD_KEY') ?? ''));
	await tablet.flows.until(({ encryption }) => encryption.enabled);
	await tablet.sees('Bring the lantern');
});
