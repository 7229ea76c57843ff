import log from '@/lib/log';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import { sendFileMessage, UploadNotStarted } from '@/services/uploads/sendFileMessage';

interface Sending {
	/** All of them can be uploaded. */
	readonly attachments: readonly ComposerAttachment[];
	readonly rid: string;
	readonly tmid?: string;
	readonly workspace: ConnectedWorkspace;
	readonly altTextSupported: boolean;
	/** Goes with the first file, before its own caption. */
	readonly msg: string;
	/** Hears at once of each file that couldn't even be begun, while others may be on their way for long. */
	readonly onUnsent?: (attachment: ComposerAttachment) => void;
}

/**
 * Sends the files side by side, each as a message; these come to stand in the room in the order of the files. `unsent` are
 * those that couldn't even be begun. The room lists all others until they have arrived, with what was written to them, so
 * the composer needn't hold them any longer.
 */
export async function sendAttachments({ attachments, altTextSupported, msg, onUnsent, ...to }: Sending) {
	let hasFailed = false;
	const attempts = attachments.map(async (attachment, index) => {
		const { filename: name, mime: type, altText, description, path, size, width, height } = attachment;
		const beginning = index === 0 ? msg : '';
		const texts = altTextSupported
			? { description: altText, msg: beginning + (description ?? '') }
			: { description, msg: beginning };
		const file = { path, name, type, size, width, height, ...texts };
		try {
			await sendFileMessage(to.rid, file, to.tmid, to.workspace);
			return [];
		} catch (error) {
			log(error);
			hasFailed = true;
			if (!(error instanceof UploadNotStarted)) return [];
			onUnsent?.(attachment);
			return [attachment];
		}
	});
	const unsent = (await Promise.all(attempts)).flat();
	return { unsent, hasFailed };
}
