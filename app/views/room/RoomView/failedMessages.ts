/** What can be done about a message that couldn't be sent. */
import type { Model } from '@nozbe/watermelondb';
import { showActionSheetRef } from '@/containers/ActionSheet';
import { findOrNull } from '@/database/lookups/findOrNull';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import type { Message } from '@/database/models/workspace/Message';
import type { ThreadMessage } from '@/database/models/workspace/ThreadMessage';
import { MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import i18n from '@/i18n';
import log from '@/lib/log';
import { resendMessage } from '@/services/messages/sendMessage';

type FailedMessage = Message | ThreadMessage;

/** `tmid` is the thread that the screen shows, if any. */
export function showMessageErrorActions(message: FailedMessage, tmid?: string): void {
	showActionSheetRef({
		hasCancel: true,
		options: [
			{ title: i18n.t('Resend'), icon: 'send', onPress: () => void resendMessage(message, tmid) },
			{
				title: i18n.t('Delete'),
				icon: 'delete',
				danger: true,
				onPress: () => void deleteFailedMessage(message, tmid).catch(log)
			}
		]
	});
}

/** Only this device knows the message. A thread loses the reply, and its place in the list of threads with the last one. */
export async function deleteFailedMessage(message: FailedMessage, tmid?: string): Promise<void> {
	const database = activeDatabase();
	await database.write(async () => {
		const changes: Model[] = [message.prepareDestroyPermanently()];
		if (tmid) {
			const messages = database.get(MESSAGES_TABLE);
			const inRoom = await findOrNull(messages, message.id);
			if (inRoom) changes.push(inRoom.prepareDestroyPermanently());
			const head = await findOrNull(messages, tmid);
			const replies = (head?.tcount ?? 0) - 1;
			if (head && replies > 0) changes.push(head.prepareUpdate(() => copyFields(head, { tcount: replies })));
			else if (head) {
				changes.push(head.prepareUpdate(() => copyFields(head, { tcount: null, tlm: null })));
				const thread = await findOrNull(database.get(THREADS_TABLE), tmid);
				if (thread) changes.push(thread.prepareDestroyPermanently());
			}
		}
		await database.batch(changes);
	});
}
