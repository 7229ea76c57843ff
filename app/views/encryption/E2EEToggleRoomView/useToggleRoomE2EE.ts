import { useState } from 'react';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { writeChanges } from '@/database/writeChanges';
import { showConfirmationAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { saveRoomSettings } from '@/server/calls/rooms';
import { Sdk } from '@/server/service';
import { useWorkspace } from '@/server/useWorkspace';
import type { KnownRoom } from '@/views/roomInfo/params';

const texts = {
	on: { title: 'Enable_encryption_title', message: 'Enable_encryption_description', confirm: 'Enable' },
	off: { title: 'Disable_encryption_title', message: 'Disable_encryption_description', confirm: 'Disable' }
} as const;

/**
 * The switch moves at once. The room itself stays as it is until the workspace has agreed: what is sent meanwhile must not
 * go out openly because somebody is still thinking about it.
 */
export function useToggleRoomE2EE({ rid, encrypted: stored }: KnownRoom) {
	const { database } = useWorkspace();
	const [wanted, setWanted] = useState<boolean>();
	const encrypted = wanted ?? !!stored;

	async function save(value: boolean): Promise<void> {
		try {
			if (!(await saveRoomSettings(rid, { encrypted: value }, Sdk))) return;
			await writeChanges(database, async () => {
				const row = await database.get(SUBSCRIPTIONS_TABLE).find(rid);
				return changes =>
					changes.update(row, room => {
						room.encrypted = value;
					});
			});
		} catch (error) {
			log(error);
		} finally {
			setWanted(undefined);
		}
	}

	function toggle(): void {
		// One question at a time.
		if (wanted !== undefined) return;
		const value = !encrypted;
		const { title, message, confirm } = value ? texts.on : texts.off;
		setWanted(value);
		showConfirmationAlert({
			title: i18n.t(title),
			message: i18n.t(message),
			confirmationText: i18n.t(confirm),
			isDestructive: !value,
			onPress: () => void save(value),
			onCancel: () => setWanted(undefined)
		});
	}

	return { encrypted, toggle };
}
