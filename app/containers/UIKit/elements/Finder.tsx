import { useRoomAvatarUrl } from '@/containers/Avatar/useRoomAvatarUrl';
import { MultiSelect, type SelectOption } from '@/containers/MultiSelect';
import type { RoomFields } from '@/database/models/workspace/Subscription';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { type Found, type Search, searchLocal, searchRemote } from '@/services/rooms/search';
import type { PieceProps } from '@/ui-kit';
import { type KitElement, textParser } from '@/ui-kit/pieces';
import { useBlockContext } from '../useBlockContext';

const isForPeople = ({ type }: KitElement): boolean => type.includes('users');
const isMultiple = ({ type }: KitElement): boolean => type.startsWith('multi_');

/** One or several of the workspace's people, or of the rooms that the user is in. The app gets their ids. */
export function Finder({ piece, context }: PieceProps<KitElement>) {
	const [{ loading, name, attempt }, handle] = useBlockContext(piece, context);
	const pictureOf = useRoomAvatarUrl();

	const toOption = (found: Found): SelectOption<string>[] => {
		const value = isForPeople(piece) ? idOfPerson(found) : found.rid;
		return value ? [{ value, text: getRoomTitle(found), imageUrl: pictureOf(found) }] : [];
	};
	async function search(text: string): Promise<readonly SelectOption<string>[]> {
		const workspace = currentWorkspace();
		if (!workspace) return [];
		const sought: Search = { text, filterRooms: !isForPeople(piece), filterUsers: !piece.type.includes('channels') };
		const known = await searchLocal(sought, workspace);
		const found = isForPeople(piece) ? await searchRemote({ ...sought, localData: known }, workspace) : known;
		return found.flatMap(toOption);
	}
	const field = {
		options: [],
		placeholder: beginningOf(textParser([piece.placeholder]), LONGEST_LINE) || i18n.t('Search'),
		onSearch: search,
		loading,
		attempt,
		accessibilityLabel: name,
		testID: `select-${piece.actionId ?? ''}`
	};
	const choose = (value: unknown) => handle({ value });
	return isMultiple(piece) ? (
		<MultiSelect<string> multiselect {...field} onChange={choose} />
	) : (
		<MultiSelect<string> {...field} onChange={choose} />
	);
}

/** A conversation of two has both their ids, what the workspace finds has its own. */
function idOfPerson(found: Found): string | undefined {
	const { uids } = found as RoomFields<'uids'>;
	const me = currentWorkspace()?.user.id;
	return found.search ? found._id : uids?.find(id => id !== me);
}
