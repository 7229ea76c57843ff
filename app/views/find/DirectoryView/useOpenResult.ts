import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { tellFailure } from '@/helpers/alerts';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { coverWhenLate } from '@/lib/signals/loadingOverlay';
import { useOpenOnce } from '@/lib/waits/useOpenOnce';
import { type DirectoryEntry, getRoomByTypeAndName, getRoomInfo } from '@/server/calls/rooms';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { useWorkspace } from '@/server/useWorkspace';
import { goRoom, type RoomItem } from '@/services/rooms/goRoom';
import { SubscriptionType } from '@/store/enums';
import type { DirectoryType } from './useDirectorySearch';

/** Opens the conversation with a person, or a room, whether the user belongs to it or not. */
export function useOpenResult(type: DirectoryType): (entry: DirectoryEntry) => void {
	const workspace = useWorkspace();
	const navigation = useAppNavigation();
	async function open(entry: DirectoryEntry): Promise<void> {
		try {
			const item = type === 'users' ? personToWriteTo(entry) : await coverWhenLate(roomToOpen(entry, workspace));
			// The user may have gone elsewhere meanwhile.
			if (!workspace.isCurrent() || !navigation.isFocused()) return;
			await goRoom({ item });
		} catch (error) {
			tellFailure(error);
		}
	}
	return useOpenOnce(open);
}

const personToWriteTo = ({ username }: DirectoryEntry): RoomItem => ({
	rid: username,
	username,
	t: SubscriptionType.DIRECT,
	search: true
});

async function roomToOpen(entry: DirectoryEntry, workspace: ConnectedWorkspace): Promise<RoomItem> {
	const { _id: rid, name, fname, t = '', teamMain, teamId } = entry;
	const stored = await getSubscriptionByRoomId(rid, workspace.database);
	if (stored) return stored;
	const isChannel = t === SubscriptionType.CHANNEL || t === SubscriptionType.GROUP;
	if (!isChannel || teamMain) return { rid, name, fname, t, search: true, teamMain, teamId };
	// It may have another name since the list was read.
	const { room = entry } = await getRoomInfo(rid, workspace);
	const { name: nameNow, fname: titleNow } = room;
	// Neither of the two answers says whether the room has a code.
	const { joinCodeRequired } = await getRoomByTypeAndName(t, nameNow ?? titleNow ?? '', workspace);
	return { rid, name: nameNow, fname: titleNow, t, search: true, joinCodeRequired };
}
