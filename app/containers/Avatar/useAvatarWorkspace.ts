import { shallowEqual } from 'react-redux';
import { useAppSelector } from '@/store/useAppSelector';

/** What the workspace in use says about where its pictures are. */
export const useAvatarWorkspace = () =>
	useAppSelector(
		({ server, settings }) => ({
			server: server.server,
			serverVersion: server.version,
			avatarExternalProviderUrl: settings.Accounts_AvatarExternalProviderUrl,
			roomAvatarExternalProviderUrl: settings.Accounts_RoomAvatarExternalProviderUrl,
			cdnPrefix: settings.CDN_PREFIX,
			blockUnauthenticatedAccess: settings.Accounts_AvatarBlockUnauthenticatedAccess ?? true
		}),
		shallowEqual
	);
