/** What the composer can complete a word with. Each kind of completion has its source. */
import { Q } from '@nozbe/watermelondb';
import { sanitizeLikeString } from '@/database/nameSearch';
import { CUSTOM_EMOJIS_TABLE, SLASH_COMMANDS_TABLE } from '@/database/tables';
import { isRoomEncrypted } from '@/encryption/encryptedRooms';
import i18n from '@/i18n';
import { loadEmojis } from '@/lib/emoji/emojis';
import { getListCannedResponse } from '@/server/calls/livechat';
import { getCommandPreview } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { type Found, searchLocal, searchMembers, searchRemote } from '@/services/rooms/search';
import { SubscriptionType } from '@/store/enums';
import { type AutocompleteEntry, NO_CANNED_RESPONSES } from '../autocomplete';

/**
 * What a source may need for one search. useAutocomplete builds a new one whenever a value in it
 * changes, and each source takes just the parts it uses.
 */
export interface Request {
	readonly text: string;
	/** Of a command whose outcome is previewed. */
	readonly params: string;
	readonly rid: string;
	/** Whom the user may mention at once: the permissions "mention-all" and "mention-here". */
	readonly mayMention: { readonly all: boolean; readonly here: boolean };
	readonly workspace: ConnectedWorkspace;
}

type Entries = readonly AutocompleteEntry[];

/** May show a first answer while it waits for the whole one. */
type Source = (request: Request, showFirst: (entries: Entries) => void) => Promise<Entries>;

/** Of the workspace's own emoji, and of the usual ones. */
const EMOJI_LIMIT = 4;

/**
 * The type asks for a source for each kind of entry except 'loading', which useAutocomplete adds
 * by itself as a placeholder. A source may simply throw: the hook logs the error and shows an
 * empty list. '@' and '#' are the ones that call showFirst, since they can answer from the device
 * before they ask further.
 */
export const sources: Readonly<Record<Exclude<AutocompleteEntry['type'], 'loading'>, Source>> = {
	'@': async ({ text, rid, mayMention, workspace }, showFirst) => {
		const query = { text, rid, filterUsers: true, filterRooms: false };
		// Used for the first answer and the final one alike, so the mentions of the whole room
		// stay behind the people in both.
		const toEntries = (found: readonly Found[]) => [
			...found.map(one => toEntry(one, '@', one._id)),
			...groupMentions(text, mayMention)
		];
		const localData = await searchLocal(query, workspace);
		showFirst(toEntries(localData));
		// In an encrypted room the typed text must not go out as a search, so searchMembers takes
		// the place of searchRemote. Both get what was found locally.
		const isEncrypted = await isRoomEncrypted(rid, workspace);
		return toEntries(
			isEncrypted
				? await searchMembers({ ...query, localData }, workspace)
				: await searchRemote({ ...query, localData }, workspace)
		);
	},

	'#': async ({ text, rid, workspace }, showFirst) => {
		const query = { text, rid, filterUsers: false, filterRooms: true };
		// A room is identified by its rid, where a person has the _id of what was found. The id is
		// also what useAutocomplete removes duplicates by.
		const toEntries = (found: readonly Found[]) => found.map(one => toEntry(one, '#', one.rid));
		const localData = await searchLocal(query, workspace);
		showFirst(toEntries(localData));
		// The local answer is final here. It is returned again because the first one was shown
		// with a loading entry behind it, which goes away with this result.
		if (await isRoomEncrypted(rid, workspace)) return toEntries(localData);
		return toEntries(await searchRemote({ ...query, localData }, workspace));
	},

	':': async ({ text, workspace }) => {
		// The workspace's own emoji must begin with the text, while the usual ones below may
		// contain it anywhere: "mir" finds a usual "smirk" but not an own one.
		const own = await workspace.database
			.get(CUSTOM_EMOJIS_TABLE)
			.query(Q.where('name', Q.like(`${sanitizeLikeString(text)}%`)), Q.take(EMOJI_LIMIT))
			.fetch();
		const { emojis } = await loadEmojis();
		const ownNames = own.map(({ name }) => name ?? '');
		// In a message one of the workspace's own takes the place of the usual one with its name.
		const usual = emojis.filter(name => name.includes(text) && !ownNames.includes(name)).slice(0, EMOJI_LIMIT);
		// The limit holds for each group by itself, so up to 8 entries come back, the workspace's
		// own first.
		return [
			...own.map(({ name, extension }) => emojiEntry(name ?? '', { name: name ?? '', extension })),
			...usual.map(name => emojiEntry(name, name))
		];
	},

	'/': async ({ text, workspace }) => {
		const commands = await workspace.database
			.get(SLASH_COMMANDS_TABLE)
			.query(Q.where('id', Q.like(`${sanitizeLikeString(text)}%`)))
			.fetch();
		// The record's id is the name of the command, so it serves as id and title. A null
		// description becomes undefined and the row leaves out its second line.
		return commands.map(({ id, description }) => ({ id, type: '/', title: id, subtitle: description ?? undefined }));
	},

	'/preview': async ({ text, params, rid, workspace }) => {
		// The workspace would read what is only being written.
		if (!params || (await isRoomEncrypted(rid, workspace))) return [];
		const { preview } = await getCommandPreview(text, rid, params, workspace);
		// The command and its parameters go along with each item, because a pick executes the
		// command from the entry and not from the field.
		return (preview?.items ?? []).map(item => ({ id: item.id, type: '/preview', preview: item, text, params }));
	},

	'!': async ({ text, workspace }) => {
		const { success, cannedResponses = [] } = await getListCannedResponse({ text }, workspace);
		// A search that was refused shows nothing. One that succeeded without a result gives the
		// marker entry, which leads to the whole list.
		if (!success) return [];
		if (!cannedResponses.length) return [{ id: NO_CANNED_RESPONSES, type: '!', title: NO_CANNED_RESPONSES }];
		return cannedResponses.map(one => ({ id: one._id, type: '!', title: one.shortcut, subtitle: one.text }));
	}
};

/**
 * Empty names are passed over as well as missing ones, because of the "||". With fname "Farah
 * Rahimi" and username "farah" the title is the full name and the subtitle "farah". A result
 * without a type counts as a direct conversation, and nulls become undefined to suit the entry.
 */
function toEntry(found: Found, type: '@' | '#', id = ''): AutocompleteEntry {
	const { username, name, fname, t, outside, status, teamMain } = found;
	return {
		id,
		type,
		title: fname || name || username,
		subtitle: username || name || '',
		t: t ?? SubscriptionType.DIRECT,
		outside,
		status: status ?? undefined,
		teamMain: teamMain ?? undefined
	};
}

/**
 * Each word needs its own permission and must contain the text, in whatever case that was typed:
 * "HE" offers "here", and "l" offers "all".
 */
function groupMentions(text: string, { all, here }: Request['mayMention']): Entries {
	const isSought = (word: string) => word.includes(text.toLowerCase());
	const entry = (id: string, subtitle: string) =>
		({ id, type: '@', title: id, subtitle, t: SubscriptionType.DIRECT }) as const;
	return [
		...(all && isSought('all') ? [entry('all', i18n.t('Notify_all_in_this_room'))] : []),
		...(here && isSought('here') ? [entry('here', i18n.t('Notify_active_in_this_room'))] : [])
	];
}

const emojiEntry = (id: string, emoji: AutocompleteEntry['emoji']): AutocompleteEntry => ({ id, type: ':', emoji });
