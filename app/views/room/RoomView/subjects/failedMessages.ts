import { showActionSheetRef } from '@/containers/ActionSheet';
import type { Message } from '@/database/models/workspace/Message';
import type { ThreadMessage } from '@/database/models/workspace/ThreadMessage';
import i18n from '@/i18n';
import log from '@/lib/log';
import { deleteFailedMessage } from '@/services/messages/sending/deleteFailedMessage';
import { resendMessage } from '@/services/messages/sending/sendMessage';

/** What can be done about a message that couldn't be sent. `tmid` is the thread that the screen shows, if any. */
export function showMessageErrorActions(message: Message | ThreadMessage, tmid?: string): void {
	showActionSheetRef({
		name: i18n.t('Message_actions'),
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
