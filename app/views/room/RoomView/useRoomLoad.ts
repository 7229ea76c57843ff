import { useEffect, useRef, useState } from 'react';
import log from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { whenIdle } from '@/platform/whenIdle';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { type Opening, RoomSubscription } from '@/services/messages/RoomSubscription';
import { beginReading, readMessages } from '@/services/messages/reading/readMessages';
import { whenSeen } from '@/services/messages/reading/whenSeen';
import { loadThreadMessages } from '@/services/messages/threads/threads';
import { useAppSelector } from '@/store/useAppSelector';
import type { MessageListHandle } from './MessageList';
import type { Room } from './useRoom';

interface RoomLoad {
	readonly rid: string;
	readonly t?: string;
	readonly tmid?: string;
	/** The user has yet to accept the invitation to the room. */
	readonly isInvitation: boolean;
	/** Without that the workspace may keep back what is written. */
	readonly joined: boolean;
	readonly list: { readonly current: Pick<MessageListHandle, 'goOn'> | null };
}

/**
 * Follows the room for as long as its screen is there, and brings it up to date when it is opened and after each lost
 * connection. A thread's screen lies above that of its room, which keeps the thread up to date too.
 */
export function useRoomLoad({ rid, t, tmid, isInvitation, joined, list }: RoomLoad) {
	const navigation = useAppNavigation();
	const [loading, setLoading] = useState(true);
	const [hasLoaded, setHasLoaded] = useState(false);
	const [lastSeen, setLastSeen] = useState<Date | null>(null);
	const [joins, setJoins] = useState({ joined, count: 0 });
	if (joined !== joins.joined) setJoins({ joined, count: joins.count + (joined ? 1 : 0) });
	const isSignedIn = useAppSelector(({ login }) => login.isAuthenticated);

	// biome-ignore lint/correctness/useExhaustiveDependencies: a room that the user has just joined is opened anew.
	useEffect(() => {
		if (isInvitation) return;
		const opening: Opening = {
			begins: () => setLoading(true),
			ends(outcome) {
				setLoading(false);
				// Whatever else there is may take long to come.
				setHasLoaded(true);
				if (outcome) setLastSeen(outcome.lastSeen);
			},
			resumes(lastSeen) {
				list.current?.goOn();
				setLastSeen(lastSeen);
			}
		};
		if (tmid) return followThread({ rid, tmid }, opening);
		const workspace = connectedWorkspace();
		beginReading(rid, workspace);
		const stream = new RoomSubscription(rid, workspace, t, opening);
		// What is stored already shows first.
		whenIdle(() => stream.subscribe().catch(log));
		const stops = [navigation.addListener('focus', stream.comeBack), navigation.addListener('blur', stream.lookAway)];
		return () => {
			for (const stop of stops) stop();
			void stream.unsubscribe();
		};
	}, [rid, t, tmid, isInvitation, joins.count, navigation, list]);

	// Without a session there is nothing to wait for: what is stored is all there is.
	return { loading, isComplete: hasLoaded || !isSignedIn, lastSeen, setLastSeen };
}

function followThread(
	thread: { readonly rid: string; readonly tmid: string },
	{ begins, ends }: Pick<Opening, 'begins' | 'ends'>
): () => void {
	const workspace = connectedWorkspace();
	const stop = workspace.catchUps.follow(async signal => {
		begins();
		try {
			await loadThreadMessages(thread, workspace);
		} finally {
			if (!signal.aborted) ends();
		}
		stop();
	});
	return stop;
}

/** What has waited for the key of an encrypted room is read when that comes, if the user has waited there too. */
export function useReadingWithKey({ rid, encrypted, E2EKey }: Room): void {
	const lacksKey = !!encrypted && !E2EKey;
	const waitingIn = useRef<string>(undefined);
	useEffect(() => {
		const hasWaited = waitingIn.current === rid;
		waitingIn.current = lacksKey ? rid : undefined;
		if (!hasWaited || lacksKey) return;
		const workspace = connectedWorkspace();
		return whenSeen(() => void readMessages(rid, workspace));
	}, [rid, lacksKey]);
}
