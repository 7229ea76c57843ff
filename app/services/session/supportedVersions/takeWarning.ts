import { changeServer } from '@/database/changeRow';
import { getServerById } from '@/database/lookups/servers';
import { hoursUntil } from './checkSupportedVersions';

/** In hours. */
const SILENT_FOR = 12;

/** Whether it's time to warn the user of this workspace again. They count as warned from then on. */
export async function takeWarning(server: string): Promise<boolean> {
	const record = await getServerById(server);
	const last = record?.supportedVersionsWarningAt;
	if (!record || (last && hoursUntil(last) >= -SILENT_FOR)) return false;
	await changeServer(server, { supportedVersionsWarningAt: new Date() });
	return true;
}
