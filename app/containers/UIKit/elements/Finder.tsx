/*
 * Lets the user search for people or rooms and pick one or several, by way of MultiSelect. Each
 * search turns what it finds into options and remembers them by id. When the user picks, the ids
 * are turned back into options from that memory, and the handler gets both, so that the choice can
 * be drawn later without another search.
 */
import { useRef } from 'react';
import { useRoomAvatarUrl } from '@/containers/Avatar/useRoomAvatarUrl';
import { MultiSelect, type SelectOption } from '@/containers/MultiSelect';
import { getRoomTitle, getUidDirectMessage } from '@/helpers/rooms';
import i18n from '@/i18n';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { type Found, type Search, searchLocal, searchRemote } from '@/services/rooms/search';
import type { PieceProps } from '@/ui-kit';
import { type KitElement, textParser } from '@/ui-kit/pieces';
import { useBlockContext } from '../useBlockContext';

/**
 * The type alone decides both questions: 'multi_users_select' is for people and for several,
 * 'channels_select' for neither.
 */
const isForPeople = ({ type }: KitElement): boolean => type.includes('users');
const isMultiple = ({ type }: KitElement): boolean => type.startsWith('multi_');

/** One or several of the workspace's people, or of the rooms that the user is in. The app gets their ids. */
export function Finder({ piece, context }: PieceProps<KitElement>) {
	const [{ loading, chosen = [], name, attempt }, handle] = useBlockContext(piece, context);
	const pictureOf = useRoomAvatarUrl();
	/** By what the app gets. */
	const options = useRef(new Map<string, SelectOption<string>>());

	// Returns a list so that flatMap leaves out whatever has no id.
	const toOption = (found: Found): SelectOption<string>[] => {
		const value = isForPeople(piece) ? idOfPerson(found) : found.rid;
		return value ? [{ value, text: getRoomTitle(found), imageUrl: pictureOf(found) }] : [];
	};
	async function search(text: string): Promise<readonly SelectOption<string>[]> {
		const workspace = currentWorkspace();
		if (!workspace) return [];
		// A type with 'users' looks for people only, one with 'channels' for rooms only, and one
		// with neither, such as 'conversations_select', for both.
		const sought: Search = { text, filterRooms: !isForPeople(piece), filterUsers: !piece.type.includes('channels') };
		const known = await searchLocal(sought, workspace);
		// Only people are also sought in the workspace, and that search needs the local results
		// first. Rooms come from the local search alone.
		const found = isForPeople(piece) ? await searchRemote({ ...sought, localData: known }, workspace) : known;
		const offered = found.flatMap(toOption);
		// Nothing is removed from the map, so a choice from an earlier search is still found after
		// a later one.
		for (const option of offered) options.current.set(option.value, option);
		return offered;
	}
	// The list starts empty; options come only through onSearch.
	const field = {
		options: [],
		value: chosen,
		placeholder: beginningOf(textParser([piece.placeholder]), LONGEST_LINE) || i18n.t('Search'),
		onSearch: search,
		loading,
		attempt,
		accessibilityLabel: name,
		testID: `select-${piece.actionId ?? ''}`
	};
	// A single id and a list of ids take the same path through flat(). Each is looked up among the
	// options found so far, then among those chosen before. An id found in neither stays in value
	// but is left out of chosen.
	const choose = (value: string | readonly string[]) =>
		handle({
			value,
			chosen: [value].flat().flatMap(id => options.current.get(id) ?? chosen.find(one => one.value === id) ?? [])
		});
	return isMultiple(piece) ? (
		<MultiSelect<string> multiselect {...field} onChange={choose} />
	) : (
		<MultiSelect<string> {...field} onChange={choose} />
	);
}

/** A conversation of two has both their ids, one with oneself only that, and what the workspace finds has its own. */
function idOfPerson(found: Found): string | undefined {
	// A null becomes undefined here, and toOption then offers nothing for that entry.
	return found.search ? found._id : (getUidDirectMessage(found) ?? undefined);
}
