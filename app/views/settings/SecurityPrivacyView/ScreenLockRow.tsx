/*
 * Shows the row that leads to the settings of the screen lock and asks for the lock first if one
 * is set. A press looks up the workspace, has the user unlock if needed, and only then logs and
 * opens the screen.
 */
import * as List from '@/containers/List';
import { getServerById } from '@/database/lookups/servers';
import { tellFailure } from '@/helpers/alerts';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import { events, logEvent } from '@/lib/log';
import { handleLocalAuthentication } from '@/services/session/localAuthentication';
import { useAppSelector } from '@/store/useAppSelector';

/** Only who can open the lock may change it. */
export function ScreenLockRow() {
	const server = useAppSelector(state => state.server.server);
	const open = useOpenScreen('ScreenLockConfigView');

	async function press(): Promise<void> {
		// Read at the press and not while rendering, so a lock set in the meantime counts. A
		// workspace without a record has no lock to open.
		const isLocked = (await getServerById(server))?.autoLock;
		if (isLocked && !(await isUnlocked())) return;
		logEvent(events.SP_GO_SCREENLOCKCONFIG);
		open?.();
	}
	return (
		<>
			<List.Item
				title='Screen_lock'
				showActionIndicator
				onPress={() => void press().catch(tellFailure)}
				testID='security-privacy-view-screen-lock'
			/>
			<List.Separator />
		</>
	);
}

/** False when the user closes the lock instead. */
const isUnlocked = (): Promise<boolean> =>
	handleLocalAuthentication(true).then(
		() => true,
		() => false
	);
