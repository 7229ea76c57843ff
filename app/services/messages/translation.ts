import type { MessageRecord } from '@/database/models/workspace/MessageRecord';
import { getMessageTranslation } from '@/helpers/messageText';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { translateMessage } from '@/server/translation';

type TranslatableMessage = Pick<MessageRecord, 'autoTranslate' | 'translations'>;

/** Whether the message shows in the room's language in place of its own. */
export const isTranslated = (message: TranslatableMessage, language: string): boolean =>
	!!message.autoTranslate && !!getMessageTranslation(message, language);

/** Turns a message over between its own words and those of the language. Rejects when there is no translation to be had. */
export async function toggleTranslation(
	message: MessageRecord,
	language: string,
	workspace: ConnectedWorkspace
): Promise<void> {
	const autoTranslate = !isTranslated(message, language);
	await workspace.database.write(() =>
		message.update(row => {
			row.autoTranslate = autoTranslate;
		})
	);
	if (autoTranslate && !getMessageTranslation(message, language)) {
		await translateMessage(message.id, language, workspace);
	}
}
