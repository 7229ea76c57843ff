import { useEffect, useState } from 'react';
import { getMessageById, getThreadMessageById } from '@/database/lookups/messages';
import type { MessageRecord } from '@/database/models/workspace/MessageRecord';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';
import { useWorkspace } from '@/server/useWorkspace';

/** A message that the composer refers to, once it has been found. */
export function useMessage(messageId: string, threadId?: string): MessageRecord | undefined {
	const { database } = useWorkspace();
	const [found, setFound] = useState<MessageRecord | null>();
	useEffect(() => {
		let isWanted = true;
		setFound(undefined);
		findQuoted(database, messageId, threadId).then(message => isWanted && setFound(message), log);
		return () => {
			isWanted = false;
		};
	}, [database, messageId, threadId]);
	return found ?? undefined;
}

/** A reply that is quoted elsewhere than in its thread may be stored with the thread alone. */
export const findQuoted = async (database: WorkspaceDatabase, messageId: string, threadId?: string) =>
	(await getMessageById(messageId, threadId, database)) ?? getThreadMessageById(messageId, database);
