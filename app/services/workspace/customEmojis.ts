/** The emoji that the workspace adds to the usual ones. */
import * as v from 'valibot';
import { CUSTOM_EMOJIS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { type Checked, checkOrThrow, texts, time } from '@/lib/schema';
import { toTime } from '@/lib/time';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { type StreamEvents, streamEvent } from '@/server/streamEvents';
import { setCustomEmojis as setCustomEmojisAction } from '@/store/actions/customEmojis';
import { store } from '@/store/holder';
import { type Changes, changesOf, storeChanges } from './storeChanges';
import { getUpdatedSince } from './updatedSince';

/**
 * A loose object lets fields through that aren't named here, so a workspace may send more without
 * failing the check.
 */
const emojiRecord = v.looseObject({
	_id: v.string(),
	name: v.string(),
	aliases: v.optional(texts),
	extension: v.string(),
	_updatedAt: v.optional(time)
});

const allEmojis = v.looseObject({ emojis: v.optional(v.array(emojiRecord)) });

const emojiChanges = v.looseObject({
	success: v.optional(v.boolean()),
	emojis: v.optional(v.looseObject(changesOf(emojiRecord)))
});

/** Fetches what has changed since the last time. */
export async function getCustomEmojis(workspace: ConnectedWorkspace): Promise<void> {
	// A failure ends in the log and isn't thrown, so callers and the stream handler can go on, and
	// the store keeps the emoji it had.
	try {
		const changes = await fetchChanges(workspace);
		const isNews = await storeChanges(workspace.database.get(CUSTOM_EMOJIS_TABLE), changes);
		// The store is filled again only when rows have changed; otherwise its object stays the
		// same.
		if (isNews) await setCustomEmojis(workspace);
	} catch (error) {
		log(error);
	}
}

/**
 * What the event carries is ignored. Both events just start a fetch, which finds out by its time
 * what has come or gone.
 */
const fetchAgain = streamEvent(v.unknown(), (_, workspace: ConnectedWorkspace) => getCustomEmojis(workspace));

/** Nobody is offered for a whole day what others have deleted. */
export const emojiEvents: StreamEvents<ConnectedWorkspace> = {
	stream: 'stream-notify-logged',
	events: { updateEmojiCustom: fetchAgain, deleteEmojiCustom: fetchAgain }
};

/** Fills the store with what the workspace's database remembers. */
export async function setCustomEmojis(workspace: ConnectedWorkspace): Promise<void> {
	const rows = await workspace.database.get(CUSTOM_EMOJIS_TABLE).query().fetch();
	// The workspace may have been left while the query ran, and its emoji would then replace those
	// of the next one.
	if (!workspace.isCurrent()) return;
	// A row party with the aliases celebrate and tada2 gives three keys that share the value {
	// name: 'party', extension: 'svg' }. A row without a name gives none, and of two equal keys
	// the later one wins.
	const entries = rows.flatMap(({ name, aliases, extension }) =>
		name ? [name, ...(aliases ?? [])].map(key => [key, { name, extension }] as const) : []
	);
	store.dispatch(setCustomEmojisAction(Object.fromEntries(entries)));
}

/**
 * The result has one shape for both kinds of workspace, so storeChanges needn't know which of them
 * answered. An empty time stands for having no earlier one, and then everything is taken.
 */
async function fetchChanges(workspace: ConnectedWorkspace): Promise<Changes<Checked<typeof emojiRecord>>> {
	const updatedSince =
		getUpdatedSince(await workspace.database.get(CUSTOM_EMOJIS_TABLE).query().fetch(), workspace) ?? '';
	if (workspace.isBelow('0.75.0')) {
		// Such a workspace always sends all of them.
		const { emojis = [] } = checkOrThrow(allEmojis, await workspace.get('emoji-custom'), 'emoji-custom');
		// There is no list of removals in this answer, so an emoji deleted there stays in the
		// database. Only strictly later times count as updates, which keeps a repeated fetch from
		// being news.
		return { update: emojis.filter(({ _updatedAt }) => !updatedSince || toTime(_updatedAt) > toTime(updatedSince)) };
	}
	const reply = await workspace.get('emoji-custom.list', { updatedSince });
	const { success, emojis } = checkOrThrow(emojiChanges, reply, 'emoji-custom.list');
	// A reply without success or without emojis counts as no changes, not as an error.
	return (success && emojis) || {};
}
