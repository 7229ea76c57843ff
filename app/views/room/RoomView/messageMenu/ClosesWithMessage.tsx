import { useEffect } from 'react';
import { hideActionSheetRef } from '@/containers/ActionSheet';
import type { MessageRecord } from '@/database/models/workspace/MessageRecord';

/** Part of a message's menu: once somebody has deleted the message, there is nothing left to do with it. */
export function ClosesWithMessage({ message }: { message: MessageRecord }) {
	useEffect(() => {
		const following = message.observe().subscribe({
			// Some workspaces keep a deleted message, without its words.
			next: ({ t }) => t === 'rm' && hideActionSheetRef(),
			complete: hideActionSheetRef
		});
		return () => following.unsubscribe();
	}, [message]);
	return null;
}
