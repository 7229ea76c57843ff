/*
 * Shows whether the user follows a thread and lets a press change that. The list of followers is
 * watched in two tables, with the room's messages taking precedence over the threads. A press only
 * reports the present state to the handler; the icon changes once the database has new followers.
 */
import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useWorkspace } from '@/server/useWorkspace';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import type { RoomHandlers } from '../subjects/RoomHandlers';

interface FollowButtonProps {
	tmid: string;
	toggleFollowThread: RoomHandlers['toggleFollowThread'];
}

export function FollowButton({ tmid, toggleFollowThread }: FollowButtonProps) {
	const isFollowing = useIsFollowing(tmid);
	const press = () => {
		logEvent(events.ROOM_TOGGLE_FOLLOW_THREADS);
		// The first argument is the state before the press, so `true` asks to stop following.
		// Without a handler the press is logged and does nothing more.
		toggleFollowThread?.(isFollowing, tmid);
	};
	return (
		<HeaderButton.Item
			iconName={isFollowing ? 'notification' : 'notification-disabled'}
			accessibilityLabel={i18n.t(isFollowing ? 'Unfollow_thread' : 'Follow_thread')}
			onPress={press}
			testID={isFollowing ? 'room-view-header-unfollow' : 'room-view-header-follow'}
		/>
	);
}

type Followers = readonly string[] | null | undefined;

/** The first message of an old thread may stand among the threads alone. */
function useIsFollowing(tmid: string): boolean {
	const { database } = useWorkspace();
	const userId = useAppSelector(state => getUserSelector(state).id) ?? '';
	// 'absent' means that there is no such row, while null or undefined means a row without
	// followers. Only the former lets the other table decide.
	const [inRoom, setInRoom] = useState<Followers | 'absent'>('absent');
	const [inThreads, setInThreads] = useState<Followers | 'absent'>('absent');

	useEffect(() => {
		const isHead = Q.where('id', tmid);
		const columns = ['replies'];
		const watches = [
			database
				.get(MESSAGES_TABLE)
				.query(isHead)
				.observeWithColumns(columns)
				.subscribe(([row]) => setInRoom(row ? row.replies : 'absent')),
			database
				.get(THREADS_TABLE)
				.query(isHead)
				.observeWithColumns(columns)
				.subscribe(([row]) => setInThreads(row ? row.replies : 'absent'))
		];
		return () => {
			for (const watch of watches) watch.unsubscribe();
		};
	}, [database, tmid]);

	// If the message has `replies` null and the thread names the user, the answer is still no, as
	// the message's row counts. With no row in either table, also before the first answers arrive,
	// the thread counts as followed.
	const followers = inRoom === 'absent' ? inThreads : inRoom;
	return followers === 'absent' || !!followers?.includes(userId);
}
