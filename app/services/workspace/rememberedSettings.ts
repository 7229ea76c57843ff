/** What the list of known workspaces keeps of a workspace's settings, for when the workspace isn't connected. */
import { changeServer } from '@/database/changeRow';
import type { Server } from '@/database/models/servers/Server';
import type { PublicSettings } from '@/store/publicSettings';
import { DEFAULT_AUTO_LOCK } from '../session/lockSettings';

/** A workspace that is being added has no record yet, and gets these settings with its next connection. */
export const rememberSettings = (address: string, settings: PublicSettings): Promise<void> =>
	changeServer(address, record => serverFields(record, address, settings));

function serverFields({ autoLock, autoLockTime }: Server, address: string, settings: PublicSettings): object {
	const { Force_Screen_Lock: mustLock, Force_Screen_Lock_After: lockAfter, Assets_favicon_512: icon } = settings;
	const iconPath = icon?.url || icon?.defaultUrl;
	const fields = {
		name: settings.Site_Name,
		useRealName: settings.UI_Use_Real_Name,
		FileUpload_MediaTypeWhiteList: settings.FileUpload_MediaTypeWhiteList,
		FileUpload_MaxFileSize: settings.FileUpload_MaxFileSize,
		uniqueID: settings.uniqueID,
		E2E_Enable: settings.E2E_Enable,
		E2E_Enabled_Default_PrivateRooms: settings.E2E_Enabled_Default_PrivateRooms,
		// A lock that the user has switched on stays on.
		autoLock: mustLock === undefined ? undefined : autoLock || mustLock,
		autoLockTime: lockTime(autoLockTime, lockAfter, mustLock),
		iconURL: iconPath && `${address}/${iconPath}`
	};
	return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));
}

function lockTime(current: number | null | undefined, lockAfter = -1, mustLock = false): number | undefined {
	if (lockAfter === 0 && !current) return DEFAULT_AUTO_LOCK;
	return lockAfter > 0 && mustLock ? lockAfter : undefined;
}
