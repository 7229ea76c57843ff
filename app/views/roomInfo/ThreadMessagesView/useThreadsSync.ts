import { useCallback, useEffect, useState } from 'react';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import log from '@/lib/log';
import { useWorkspace } from '@/server/useWorkspace';
import { syncThreads } from '@/services/messages/threads/threadLists';

/** Unknown until the room's row has been read; new where this device has never listed the room's threads. */
type Sync = 'unknown' | 'new' | 'running' | 'done' | 'failed';

/** Brings what has changed since the threads were last listed. */
export function useThreadsSync(rid: string): { sync: Sync; syncAgain: () => void } {
	const workspace = useWorkspace();
	const [sync, setSync] = useState<Sync>('unknown');
	const [attempt, setAttempt] = useState(1);
	// biome-ignore lint/correctness/useExhaustiveDependencies: each attempt begins from the same time
	useEffect(() => {
		let isGone = false;
		const tell = (next: Sync) => isGone || setSync(next);
		async function run(): Promise<void> {
			const room = await getSubscriptionByRoomId(rid, workspace.database).catch(log);
			if (!room?.lastThreadSync) return void tell('new');
			tell('running');
			await syncThreads(rid, room.lastThreadSync, workspace);
			tell('done');
		}
		run().catch(error => {
			log(error);
			tell('failed');
		});
		return () => {
			isGone = true;
		};
	}, [workspace, rid, attempt]);
	return { sync, syncAgain: useCallback(() => setAttempt(now => now + 1), []) };
}
