import { useEffect, useState } from 'react';
import { findMessage } from '@/database/lookups/messages';
import type { MessageRecord } from '@/database/models/workspace/MessageRecord';
import log from '@/lib/log';
import { useWorkspace } from '@/server/useWorkspace';

/** A message that the composer refers to: nothing until it has been looked for, and null when it is gone. */
export function useMessage(messageId: string, threadId?: string): MessageRecord | null | undefined {
	const { database } = useWorkspace();
	const [found, setFound] = useState<MessageRecord | null>();
	useEffect(() => {
		let isWanted = true;
		setFound(undefined);
		let stop = () => {};
		findMessage(messageId, database, threadId).then(message => {
			if (!isWanted) return;
			// The workspace may leave a note in the place of a removed message.
			setFound(message?.t === 'rm' ? null : message);
			if (message) {
				stop = message.experimentalSubscribe(isDeleted => {
					if (isDeleted || message.t === 'rm') setFound(null);
				});
			}
		}, log);
		return () => {
			isWanted = false;
			stop();
		};
	}, [database, messageId, threadId]);
	return found;
}
