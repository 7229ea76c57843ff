/** What an agent has said has to reach the customer before the chat goes: afterwards the workspace refuses it. */
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { showConfirmationAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import { coverWhenLate } from '@/lib/signals/loadingOverlay';
import { sleep } from '@/lib/waits/sleep';
import { unsentRows } from '../messages/sending/unsent';
import { messagesStatus } from '../messages/status';
import { describeUnsent } from '../session/unsentWork';

/** So long it may be on its way before the agent is asked, in milliseconds. */
const PATIENCE = 3000;
const INTERVAL = 100;

/** Resolves to whether the agent closes the chat or hands it on: all has arrived, or they do without the rest. */
export async function mayPartWithChat(rid: string, database: WorkspaceDatabase): Promise<boolean> {
	await coverWhenLate(untilSaid(rid, database));
	const message = await describeUnsent(database, rid);
	if (!message) return true;
	return new Promise(resolve => {
		showConfirmationAlert({
			message,
			confirmationText: i18n.t('Yes'),
			onPress: () => resolve(true),
			onCancel: () => resolve(false)
		});
	});
}

async function untilSaid(rid: string, database: WorkspaceDatabase): Promise<void> {
	for (let left = PATIENCE; left > 0; left -= INTERVAL) {
		const { inRooms, inThreads } = await unsentRows(database, rid);
		if (![...inRooms, ...inThreads].some(({ status }) => status === messagesStatus.TEMP)) return;
		await sleep(INTERVAL);
	}
}
