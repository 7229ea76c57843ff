import type { MessageRecord } from '@/database/models/workspace/MessageRecord';
import { getAttachmentTranslation, getMessageTranslation } from '@/helpers/messageText';
import { translateMessage } from '@/server/calls/translation';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

type TranslatableMessage = Pick<MessageRecord, 'msg' | 'attachments' | 'autoTranslate' | 'translations'>;

/** Whether the message shows in the room's language in place of its own. */
export const isTranslated = (message: TranslatableMessage, language: string): boolean =>
	!!message.autoTranslate && hasTranslation(message, language);

/** A file that was sent without a message of its own may have a caption, which brings its translations itself. */
const hasTranslation = (message: TranslatableMessage, language: string): boolean =>
	message.msg
		? !!getMessageTranslation(message, language)
		: !!message.attachments?.some(attachment => getAttachmentTranslation(attachment, language));

/** Shows a message in this language, without one in its own words. Rejects when there is no translation to be had. */
export async function showTranslation(
	message: MessageRecord,
	language: string | null,
	workspace: ConnectedWorkspace
): Promise<void> {
	await workspace.database.write(() =>
		message.update(row => {
			row.autoTranslate = language !== null;
		})
	);
	if (language && !hasTranslation(message, language)) await translateMessage(message.id, language, workspace);
}
