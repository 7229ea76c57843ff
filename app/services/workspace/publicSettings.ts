/** The public settings of a workspace: from the server into the store, and into the databases for the next start. */
import * as v from 'valibot';
import { copyFields } from '@/database/models/columns';
import { storeRecords } from '@/database/storeRecords';
import { SETTINGS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { compareServerVersion } from '@/lib/compareServerVersion';
import log from '@/lib/log';
import { type Checked, check, checkOrThrow, time } from '@/lib/schema';
import { sleep } from '@/lib/waits/sleep';
import { type ConnectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import fetchWithHeaders from '@/server/httpIdentity';
import { keptFor } from '@/server/keptFor';
import { type StreamEvents, streamEvent } from '@/server/streamEvents';
import { addSettings, clearSettings, updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { type PublicSettings, publicSettings } from '@/store/publicSettings';
import { defaultSettings, loginSettings, type ValueColumn } from './defaultSettings';
import { setPresenceCap } from './presenceCap';
import { rememberSettings } from './rememberedSettings';

const settingEntry = v.looseObject({
	_id: v.string(),
	value: v.unknown(),
	_updatedAt: v.optional(time)
});

type SettingEntry = Checked<typeof settingEntry>;

const settingsPage = v.looseObject({
	success: v.optional(v.boolean()),
	settings: v.optional(v.array(settingEntry)),
	total: v.optional(v.number())
});

/** A workspace that is busy may refuse a request or two. */
const PAUSES = [1000, 3000];

/**
 * Fills the store with what the login screens of a workspace need, and with nothing else. Without them nobody could sign
 * in there, so it tries more than once, and gives back whether it has them. After an abort it does nothing.
 */
export async function getLoginSettings({
	server,
	serverVersion,
	signal
}: {
	readonly server: string;
	readonly serverVersion: string;
	readonly signal?: AbortSignal;
}): Promise<boolean> {
	for (const pause of [0, ...PAUSES]) {
		if (pause) await sleep(pause);
		if (signal?.aborted) return false;
		try {
			const { success, settings } = await fetchPage(settingsAddress(server, serverVersion, loginSettings), signal);
			if (signal?.aborted) return false;
			if (!success || !settings?.length) continue;
			store.dispatch(clearSettings());
			store.dispatch(addSettings(parseSettings(settings)));
			return true;
		} catch (error) {
			if (!signal?.aborted) log(error);
		}
	}
	return false;
}

/** How many times they have been asked for, and which of these answers counts by now. */
const questionsTo = keptFor(() => ({ asked: 0, answered: 0 }));

/**
 * Fetches all other known settings of the connected workspace. The user may switch to another workspace meanwhile, so
 * all that belongs to this one is taken at the start, and what arrives too late is dropped.
 */
export async function getSettings(): Promise<void> {
	const workspace = currentWorkspace();
	if (!workspace) return;
	const { server, version, client, database, isCurrent } = workspace;
	const questions = questionsTo(workspace);
	const question = ++questions.asked;
	try {
		const ids = [...defaultSettings.keys()].filter(id => !loginSettings.includes(id));
		const address = settingsAddress(server, version, ids);
		const fetched = await fetchPages(address, client.controller.signal);
		// A slow answer mustn't undo what a later one has told.
		if (!fetched || !isCurrent() || question < questions.answered) return;
		questions.answered = question;

		const known = fetched.filter(({ _id }) => defaultSettings.has(_id));
		// A setting that changes its place while the pages are fetched comes twice.
		const entries = [...new Map(known.map(entry => [entry._id, entry])).values()];
		const settings = parseSettings(entries);
		store.dispatch(addSettings(settings));
		setPresenceCap(Boolean(settings.Presence_broadcast_disabled));
		await rememberSettings(server, settings).catch(log);
		await storeSettings(database, entries, settings);
	} catch (error) {
		if (isCurrent()) log(error);
	}
}

/** Fills the store with what the workspace's database remembers. What the store has already is newer. */
export async function setSettings({ database, isCurrent }: ConnectedWorkspace): Promise<void> {
	const rows = await database.get('settings').query().fetch();
	if (!isCurrent()) return;
	const entries = rows.map(row => ({
		_id: row.id,
		value: row.valueAsArray ?? row.valueAsString ?? row.valueAsNumber ?? row.valueAsBoolean ?? undefined
	}));
	store.dispatch(addSettings({ ...parseSettings(entries), ...store.getState().settings }));
}

const settingEvents: StreamEvents<ConnectedWorkspace> = {
	stream: 'stream-notify-all',
	events: {
		'public-settings-changed': streamEvent(v.looseTuple([v.unknown(), settingEntry]), ([, setting], workspace) =>
			changeSetting(workspace, setting)
		)
	}
};

export const subscribeSettings = (workspace: ConnectedWorkspace): Promise<void> => workspace.follow(settingEvents);

/** The values of the known settings by id, as far as they have the type that the app relies on. */
export function parseSettings(entries: readonly SettingEntry[]): PublicSettings {
	const known = entries.filter(({ _id }) => defaultSettings.has(_id)).map(({ _id, value }) => [_id, value]);
	const settings = check(publicSettings, Object.fromEntries(known), 'Public settings') ?? {};
	const { Hide_System_Messages: hidden } = settings;
	return hidden ? { ...settings, Hide_System_Messages: hidden.flatMap(hiddenTypes) } : settings;
}

/** The value in the column that fits it, and nothing in the others. One that the app can't use isn't stored at all. */
function valueColumns(
	{ _id, value: sent }: SettingEntry,
	settings: PublicSettings
): Readonly<Record<ValueColumn, unknown>> {
	const value = settings[_id as keyof PublicSettings] === undefined ? null : sent;
	return {
		valueAsBoolean: typeof value === 'boolean' ? value : null,
		valueAsString: typeof value === 'string' ? value : null,
		valueAsNumber: typeof value === 'number' ? value : null,
		valueAsArray: Array.isArray(value) ? value : null
	};
}

/** The one setting stands for two kinds of message. */
const hiddenTypes = (kind: string): string[] => (kind === 'mute_unmute' ? ['user-muted', 'user-unmuted'] : [kind]);

function settingsAddress(server: string, version: string, ids: readonly string[]): string {
	const query = compareServerVersion(version, 'greaterThanOrEqualTo', '7.0.0')
		? `_id=${ids.join(',')}`
		: `query=${JSON.stringify({ _id: { $in: ids } })}`;
	return `${server}/api/v1/settings.public?${query}`;
}

const fetchPage = (address: string, signal?: AbortSignal): Promise<Checked<typeof settingsPage>> =>
	fetchWithHeaders(address, { signal }, async response =>
		checkOrThrow(settingsPage, await response.json(), 'settings.public')
	);

/** Nothing when the server refuses a page: half of the settings would be worse than those of the last time. */
async function fetchPages(address: string, signal: AbortSignal): Promise<SettingEntry[] | null> {
	const fetched: SettingEntry[] = [];
	// Each page brings one at least, unless the workspace promises more than it has.
	for (let pages = 0; pages < defaultSettings.size; pages++) {
		const page = await fetchPage(`${address}&offset=${fetched.length}`, signal);
		if (!page.success || !page.settings) return null;
		fetched.push(...page.settings);
		// An empty page is the last one, whatever total the server promises.
		if (!page.settings.length || fetched.length >= (page.total ?? 0)) break;
	}
	return fetched;
}

function storeSettings(
	workspace: WorkspaceDatabase,
	entries: readonly SettingEntry[],
	settings: PublicSettings
): Promise<void> {
	return storeRecords(workspace.get('settings'), {
		records: entries,
		idOf: ({ _id }) => _id,
		fill: (row, entry) =>
			copyFields(row, {
				...valueColumns(entry, settings),
				...(entry._updatedAt && { _updatedAt: new Date(entry._updatedAt) })
			})
	});
}

async function changeSetting(
	{ server, database, isCurrent }: ConnectedWorkspace,
	setting: SettingEntry
): Promise<void> {
	const { _id } = setting;
	if (!defaultSettings.has(_id)) return console.warn(`Setting with _id '${_id}' is not present in defaultSettings.`);
	const settings = parseSettings([setting]);
	const row = await database.get(SETTINGS_TABLE).find(_id);
	await database.write(() => row.update(() => copyFields(row, valueColumns(setting, settings))));
	if (!isCurrent()) return;
	store.dispatch(updateSettings(_id, settings[_id as keyof PublicSettings]));
	if (_id === 'Presence_broadcast_disabled') setPresenceCap(settings[_id] ?? false);
	// A screen lock that is forced from now on takes both of its settings.
	await rememberSettings(server, store.getState().settings);
}
