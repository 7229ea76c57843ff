import { useEffect } from 'react';
import log from '@/lib/log';
import { isSheetOpen } from '@/lib/navigation/openSheet';
import { isWriting } from '@/platform/input/moveFocus';
import { takeWarning } from '@/services/session/supportedVersions/takeWarning';
import { useAppSelector } from '@/store/useAppSelector';
import { openSupportedVersionsWarning } from './SupportedVersionsWarning';

const LOOK_AGAIN_AFTER = 1000;

/** Warns whoever has signed in to a workspace that will soon be too old for the app, twice a day at most. */
export function useDueWarning(): void {
	const server = useAppSelector(state => state.server.server);
	const isDue = useAppSelector(state => state.supportedVersions.status === 'warn' && state.login.isAuthenticated);
	useEffect(() => {
		if (!isDue) return undefined;
		let hasLeft = false;
		let timer: ReturnType<typeof setTimeout> | undefined;
		function warn(): void {
			// It would cover what is being written and take the next words, or take the place of an open sheet.
			if (isWriting() || isSheetOpen()) {
				timer = setTimeout(warn, LOOK_AGAIN_AFTER);
				return;
			}
			takeWarning(server).then(isTaken => {
				if (isTaken && !hasLeft) openSupportedVersionsWarning({ showCloseButton: true });
			}, log);
		}
		warn();
		return () => {
			hasLeft = true;
			clearTimeout(timer);
		};
	}, [server, isDue]);
}
