import { useEffect, useRef, useState } from 'react';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { Subscription } from '@/database/models/workspace/Subscription';
import log from '@/lib/log';
import { retryDelay } from '@/lib/retryDelay';
import { whenIdle } from '@/platform/whenIdle';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { isUsable } from '@/services/messages/lastOpen';
import { RoomSubscription } from '@/services/messages/RoomSubscription';
import { forgetKeptUnread, readMessages } from '@/services/messages/readMessages';
import { RoomServices } from '@/services/messages/roomServices';
import { loadThreadMessages } from '@/services/messages/threads';
import { whenSeen } from '@/services/messages/whenSeen';
import { useAppSelector } from '@/store/useAppSelector';
import type { Room } from './useRoom';

interface RoomLoad {
	readonly rid: string;
	readonly t?: string;
	readonly tmid?: string;
	/** The user has yet to accept the invitation to the room. */
	readonly isInvitation: boolean;
}

/**
 * Fetches what is missing of the room when it is opened, as soon as there is a session. Later on the room's streams keep
 * it up to date, also after a lost connection.
 */
export function useRoomLoad({ rid, t, tmid, isInvitation }: RoomLoad) {
	const [loading, setLoading] = useState(true);
	const [hasLoaded, setHasLoaded] = useState(false);
	/** When the user was here last, if something has come in since then. */
	const [lastSeen, setLastSeen] = useState<Date | null>(null);
	const isPossible = useHasBeen(useAppSelector(({ login }) => login.isAuthenticated)) && !isInvitation;
	const sessions = useCount(useAppSelector(({ login, meteor }) => login.isAuthenticated && meteor.connected));
	const place = [rid, t, tmid].join(' ');
	const loadedPlace = useRef('');

	// biome-ignore lint/correctness/useExhaustiveDependencies: a new session needn't wait for the requests of the lost one.
	useEffect(() => {
		if (!isPossible || loadedPlace.current === place) return;
		let isOpen = true;
		let timer: ReturnType<typeof setTimeout> | undefined;
		const load = async (retry = retryDelay()) => {
			if (!isOpen) return;
			setLoading(true);
			try {
				const seen = tmid
					? await loadThreadMessages({ tmid, rid }).then(() => null)
					: await loadRoom(rid, t, () => isOpen);
				if (!isOpen) return;
				loadedPlace.current = place;
				setLastSeen(seen);
			} catch {
				if (isOpen) timer = setTimeout(load, retry, retryDelay(retry));
			}
			if (!isOpen) return;
			setLoading(false);
			// Whatever else there is may take long to come.
			setHasLoaded(true);
		};
		// What is stored already shows first.
		whenIdle(load);
		return () => {
			isOpen = false;
			clearTimeout(timer);
		};
	}, [isPossible, sessions, place]);

	// Without a session there is nothing to wait for: what is stored is all there is.
	return { loading, isComplete: hasLoaded || !isPossible, lastSeen, setLastSeen };
}

/** Resolves with the time from which on the user hasn't seen the room, if there is something unread. */
async function loadRoom(rid: string, t: string | undefined, isOpen: () => boolean): Promise<Date | null> {
	const { server, database, isCurrent } = connectedWorkspace();
	const room = await getSubscriptionByRoomId(rid, database);
	const isKnown = await isUsable(room?.lastOpen, server);
	if (!isCurrent()) return null;
	// The room's stream may mark it as read while it loads.
	const seen = seenUntil(room);
	await RoomServices.getMessages({ rid, t: isKnown ? undefined : t });
	const stored = await getSubscriptionByRoomId(rid, database);
	// Who has left before the messages came has seen none of them.
	if (stored && isOpen()) whenSeen(() => isOpen() && isCurrent() && void readMessages(rid));
	return seen ?? seenUntil(stored);
}

const seenUntil = (room: Subscription | null): Date | null =>
	room?.alert || room?.unread || room?.userMentions ? room.ls : null;

/**
 * Follows the room for as long as its screen is there. A thread's screen lies above that of its room, and an invitation
 * doesn't open the room's stream.
 */
export function useRoomStream(rid: string, isInvitation: boolean, tmid?: string): void {
	useEffect(() => {
		if (tmid || isInvitation) return;
		forgetKeptUnread(rid);
		const stream = new RoomSubscription(rid);
		whenIdle(() => stream.subscribe().catch(log));
		return () => void stream.unsubscribe();
	}, [rid, tmid, isInvitation]);
}

/** What has waited for the key of an encrypted room is read when that comes, if the user has waited there too. */
export function useReadingWithKey({ rid, encrypted, E2EKey }: Room): void {
	const lacksKey = !!encrypted && !E2EKey;
	const waitingIn = useRef<string>(undefined);
	useEffect(() => {
		const hasWaited = waitingIn.current === rid;
		waitingIn.current = lacksKey ? rid : undefined;
		if (!hasWaited || lacksKey) return;
		return whenSeen(() => void readMessages(rid));
	}, [rid, lacksKey]);
}

/** Stays true once the value has been. */
function useHasBeen(value: boolean): boolean {
	const [hasBeen, setHasBeen] = useState(value);
	if (value && !hasBeen) setHasBeen(true);
	return hasBeen || value;
}

/** How often the value has become true. */
function useCount(value: boolean): number {
	const [state, setState] = useState({ value, count: 0 });
	if (value !== state.value) setState({ value, count: state.count + (value ? 1 : 0) });
	return state.count;
}
