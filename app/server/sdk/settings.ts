/** What clients take from the process: headers set at run time, and an environment's defaults for unattended clients. */

export type HeaderFields = Readonly<Record<string, string>>;

const { env } = process;
const isOn = (value: string | undefined) => value?.toLowerCase() === 'true';
const seconds = (value: string | undefined, otherwise: number) => Number.parseInt(value ?? `${otherwise}`, 10) * 1000;

export const settings = {
	username: env.CORVANECHAT_USER ?? 'bot',
	password: env.CORVANECHAT_PASSWORD ?? '',
	ldap: env.CORVANECHAT_AUTH === 'ldap',
	host: env.CORVANECHAT_URL ?? 'http://localhost:3000',
	useSsl: env.CORVANECHAT_USE_SSL
		? isOn(env.CORVANECHAT_USE_SSL)
		: (env.CORVANECHAT_URL ?? '').toLowerCase().startsWith('https'),
	timeout: 20_000,
	rooms: env.CORVANECHAT_ROOM ? env.CORVANECHAT_ROOM.split(',').map((room: string) => room.trim()) : [],
	allPublic: isOn(env.LISTEN_ON_ALL_PUBLIC),
	dm: isOn(env.RESPOND_TO_DM),
	livechat: isOn(env.RESPOND_TO_LIVECHAT),
	edited: isOn(env.RESPOND_TO_EDITED),
	integrationId: env.INTEGRATION_ID ?? 'sdk',
	roomCacheMaxSize: Number.parseInt(env.ROOM_CACHE_SIZE ?? '10', 10),
	roomCacheMaxAge: seconds(env.ROOM_CACHE_MAX_AGE, 300),
	dmCacheMaxSize: Number.parseInt(env.DM_ROOM_CACHE_SIZE ?? '10', 10),
	dmCacheMaxAge: seconds(env.DM_ROOM_CACHE_MAX_AGE, 100),
	token: env.LIVECHAT_TOKEN ?? '',
	rid: env.LIVECHAT_ROOM ?? '',
	department: env.LIVECHAT_DEPARTMENT ?? '',
	/** Sent with every request and every WebSocket upgrade, to whichever server. May be replaced as a whole at any time. */
	customHeaders: {} as HeaderFields,
	/** The headers that only the server at this address may see. */
	headersFor: (_address: string): HeaderFields => ({})
};

/** Read anew for each request. */
export const requestHeaders = (address: string): HeaderFields => ({
	...settings.customHeaders,
	...settings.headersFor(address)
});
