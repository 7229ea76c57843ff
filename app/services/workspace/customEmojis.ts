/** The emoji that the workspace adds to the usual ones. */
import database, { activeDatabase } from '@/database/manager';
import { CUSTOM_EMOJIS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { isServerBelow } from '@/server/isServerAtLeast';
import { setCustomEmojis as setCustomEmojisAction } from '@/store/actions/customEmojis';
import { store } from '@/store/holder';
import { type Changes, storeChanges } from './storeChanges';
import { getUpdatedSince } from './updatedSince';

interface EmojiRecord {
	readonly _id: string;
	readonly name: string;
	readonly aliases: readonly string[];
	readonly extension: string;
	readonly _updatedAt: string;
}

/** Fetches what has changed since the last time. */
export async function getCustomEmojis(): Promise<void> {
	try {
		const workspace = connectedWorkspace();
		const changes = await fetchChanges(workspace);
		const isNews = await storeChanges(workspace.database.get(CUSTOM_EMOJIS_TABLE), changes);
		if (isNews && workspace.isCurrent()) await setCustomEmojis();
	} catch (error) {
		log(error);
	}
}

/** Fills the store with what the active workspace's database remembers. */
export async function setCustomEmojis(): Promise<void> {
	const workspace = activeDatabase();
	const rows = await workspace.get(CUSTOM_EMOJIS_TABLE).query().fetch();
	if (database.active !== workspace) return;
	const entries = rows.flatMap(({ name, aliases, extension }) =>
		name ? [name, ...(aliases ?? [])].map(key => [key, { name, extension }] as const) : []
	);
	store.dispatch(setCustomEmojisAction(Object.fromEntries(entries)));
}

async function fetchChanges(workspace: ConnectedWorkspace): Promise<Partial<Changes<EmojiRecord>>> {
	const updatedSince = getUpdatedSince(await workspace.database.get(CUSTOM_EMOJIS_TABLE).query().fetch()) ?? '';
	if (isServerBelow('0.75.0')) {
		// Such a workspace always sends all of them.
		const { emojis = [] } = await workspace.get<{ emojis: EmojiRecord[] }>('emoji-custom');
		return {
			update: emojis.filter(({ _updatedAt }) => !updatedSince || new Date(_updatedAt) > new Date(updatedSince))
		};
	}
	const reply = await workspace.get<{ success: boolean; emojis: Changes<EmojiRecord> }>('emoji-custom.list', {
		updatedSince
	});
	return (reply.success && reply.emojis) || {};
}
