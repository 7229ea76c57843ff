import { useEffect, useState } from 'react';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import log from '@/lib/log';
import { useWorkspace } from '@/server/useWorkspace';
import { syncThreads } from '@/services/messages/threadLists';

/** Unknown until the room's row has been read; new where this device has never listed the room's threads. */
type Sync = 'unknown' | 'new' | 'running' | 'done';

/** Brings what has changed since the threads were last listed. */
export function useThreadsSync(rid: string): Sync {
	const workspace = useWorkspace();
	const [sync, setSync] = useState<Sync>('unknown');
	useEffect(() => {
		let isGone = false;
		const tell = (next: Sync) => isGone || setSync(next);
		async function run(): Promise<void> {
			const room = await getSubscriptionByRoomId(rid, workspace.database).catch(log);
			if (!room?.lastThreadSync) return void tell('new');
			tell('running');
			// The next opening tries again from the same time.
			await syncThreads(rid, room.lastThreadSync, workspace).catch(log);
			tell('done');
		}
		void run();
		return () => {
			isGone = true;
		};
	}, [workspace, rid]);
	return sync;
}
