import { useEffect } from 'react';
import log from '@/lib/log';
import { takeWarning } from '@/services/session/supportedVersions/takeWarning';
import { useAppSelector } from '@/store/useAppSelector';
import { openSupportedVersionsWarning } from './SupportedVersionsWarning';

/** Warns whoever has signed in to a workspace that will soon be too old for the app, twice a day at most. */
export function useDueWarning(): void {
	const server = useAppSelector(state => state.server.server);
	const isDue = useAppSelector(state => state.supportedVersions.status === 'warn' && state.login.isAuthenticated);
	useEffect(() => {
		if (!isDue) return undefined;
		let hasLeft = false;
		takeWarning(server).then(isTaken => {
			if (isTaken && !hasLeft) openSupportedVersionsWarning({ showCloseButton: true });
		}, log);
		return () => {
			hasLeft = true;
		};
	}, [server, isDue]);
}
