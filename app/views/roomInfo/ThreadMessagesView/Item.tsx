/*
 * Turns a thread into the plain texts that the shared row draws, and puts the thread's details
 * below them. It keeps no state: presses go back to the caller, with the whole thread for opening.
 */
import { ThreadDetails } from '@/containers/message/components/ThreadDetails';
import { formatDateThreads } from '@/helpers/dates';
import { makeThreadName } from '@/services/messages/threads/makeThreadName';
import { ListedThread as Row } from '../ListedThread';
import type { ListedThread } from './useThreadList';

interface ItemProps {
	item: ListedThread;
	user: { readonly id: string };
	useRealName?: boolean | null;
	badgeColor?: string;
	onPress: (item: ListedThread) => void;
	toggleFollowThread: (isFollowing: boolean, threadId: string) => void;
}

export function Item({ item, user, useRealName, badgeColor, onPress, toggleFollowThread }: ItemProps) {
	// Either may be missing, and the row then goes without it. The author is the real name only if
	// useRealName is set and the name isn't empty; otherwise it is the username.
	const { u, ts } = item;
	return (
		<Row
			username={u?.username}
			author={(useRealName && u?.name) || u?.username}
			time={ts ? formatDateThreads(ts) : undefined}
			text={makeThreadName(item)}
			badgeColor={badgeColor}
			onPress={() => onPress(item)}
			testID={`thread-messages-view-${item.msg}`}
		>
			<ThreadDetails item={item} user={user} toggleFollowThread={toggleFollowThread} style={{ marginTop: 6 }} />
		</Row>
	);
}
