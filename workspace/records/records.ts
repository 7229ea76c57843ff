/** Everything that one workspace knows. */
import { Streams } from '../server/streams';
import { Conferences, type NoProvider } from './conferences';
import { Customers, type Helpdesk } from './customers';
import { DEMO_HELPDESK, DEMO_PEOPLE, DEMO_ROOMS } from './demo';
import { CustomEmoji } from './emoji';
import { Files } from './files';
import { offerIdentityProvider, Tickets } from './identityProvider';
import { Invites } from './invites';
import { manyPeople } from './large';
import { Letters } from './letters';
import { MailedLinks } from './mailedLinks';
import { Messages } from './messages';
import { People, type PersonSeed } from './people';
import { Permissions } from './permissions';
import { Presence } from './presence';
import { Roles } from './roles';
import type { KeyPair } from './roomKeys';
import { Rooms } from './rooms';
import { SecondFactor } from './secondFactor';
import { type RoomSeed, seedRooms } from './seeding';
import { Sessions } from './sessions';
import { Settings, type SettingValues } from './settings';
import { VoiceCalls } from './voiceCalls';

export interface LoginService {
	_id: string;
	service: string;
	[field: string]: unknown;
}

export interface RecordsOptions {
	/** The version that the workspace claims to be; some of its answers depend on it. */
	version?: string;
	settings?: SettingValues;
	people?: readonly PersonSeed[];
	/** So many more people, who never sign in. */
	crowd?: number;
	rooms?: readonly RoomSeed[];
	/** How customers are helped. */
	helpdesk?: Partial<Helpdesk>;
	/** Without a value people can hold conferences. */
	noConferences?: NoProvider;
	/** Role names by permission id, over the usual ones. */
	permissions?: Readonly<Record<string, string[]>>;
	loginServices?: readonly LoginService[];
	/** People may also sign in with an identity provider of the demo's own. */
	identityProvider?: boolean;
	/** The document of supported versions, which the workspace signs; a text is sent as it stands. */
	supportedVersions?: object | string;
	/** Where browsers find the client, to which invitations lead. */
	client?: string;
	/** Gets a line for each unknown call, fault and e-mail, and the codes that a demo login needs; else no secret. */
	report?: (line: string) => void;
}

export interface Records {
	version: string;
	supportedVersions?: object | string;
	client?: string;
	loginServices: readonly LoginService[];
	/** The user name that an external login has vouched for, by the credential token that it gave. */
	externalLogins: Map<string, string>;
	tickets: Tickets;
	/** The devices that want notifications: the owner by push token. */
	pushTokens: Map<string, { userId: string; [field: string]: unknown }>;
	/** For encryption: everybody's own pair, by their id. */
	keyPairs: Map<string, KeyPair>;
	streams: Streams;
	settings: Settings;
	permissions: Permissions;
	roles: Roles;
	people: People;
	sessions: Sessions;
	letters: Letters;
	mailedLinks: MailedLinks;
	secondFactor: SecondFactor;
	presence: Presence;
	rooms: Rooms;
	customers: Customers;
	messages: Messages;
	files: Files;
	invites: Invites;
	emoji: CustomEmoji;
	voiceCalls: VoiceCalls;
	conferences: Conferences;
}

export function createRecords({ report = console.log, ...options }: RecordsOptions): Records {
	const streams = new Streams(() => records);
	const people = new People([...(options.people ?? DEMO_PEOPLE), ...manyPeople(options.crowd ?? 0)]);
	const letters = new Letters(report);
	const permissions = new Permissions(options.permissions ?? {}, streams);
	const records: Records = {
		version: options.version ?? '8.4.0',
		supportedVersions: options.supportedVersions,
		client: options.client,
		loginServices: options.loginServices ?? [],
		externalLogins: new Map(),
		tickets: new Tickets(),
		pushTokens: new Map(),
		keyPairs: new Map(),
		streams,
		settings: new Settings(options.settings ?? {}, streams),
		permissions,
		roles: new Roles(streams),
		people,
		sessions: new Sessions(),
		letters,
		mailedLinks: new MailedLinks(),
		secondFactor: new SecondFactor(letters, report),
		presence: new Presence(people, streams),
		rooms: new Rooms(people, streams),
		customers: new Customers(options.helpdesk ?? (options.people ? {} : DEMO_HELPDESK)),
		messages: new Messages(),
		files: new Files(),
		invites: new Invites(),
		emoji: new CustomEmoji(streams),
		voiceCalls: new VoiceCalls(people, permissions, streams),
		conferences: new Conferences(streams, options.noConferences)
	};
	return records;
}

/** Messages may link to the workspace itself, so its address has to be known by now. */
export function furnish(records: Records, { rooms, people, identityProvider }: RecordsOptions): void {
	if (identityProvider) offerIdentityProvider(records);
	// The demo's rooms need the demo's people.
	seedRooms(records, rooms ?? (people ? [] : DEMO_ROOMS));
}
