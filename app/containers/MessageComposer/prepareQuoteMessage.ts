import { findMessage } from '@/database/lookups/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { getPermalinkMessage } from '@/services/messages/permalinks';

/** Older workspaces take a line break for the end of the quotes. */
const LINE_BREAK_VERSION = '5.0.0';

/** The workspace shows a message as a quote where a text begins with its link. */
export async function prepareQuoteMessage(
	workspace: ConnectedWorkspace,
	{ text, messageIds, tmid }: { readonly text: string; readonly messageIds: readonly string[]; readonly tmid?: string }
): Promise<string> {
	const isOld = workspace.isBelow(LINE_BREAK_VERSION);
	const links = await Promise.all(
		messageIds.map(async id => {
			const message = await findMessage(id, workspace.database, tmid);
			const link = message && (await getPermalinkMessage(message, workspace));
			return link ? `[ ](${link}) ${isOld ? ' ' : '\n'}` : '';
		})
	);
	return links.join('') + text;
}
