import { withLimit } from '@/lib/withLimit';
import fetchWithHeaders from './httpIdentity';

const ANSWER_LIMIT = 2000;

/** The workspace's clock in milliseconds, null when it doesn't answer in time. */
export async function getServerTimeSync(address: string): Promise<number | null> {
	return (await withLimit(readClock(address), ANSWER_LIMIT).catch(() => null)) ?? null;
}

/** Whether the workspace answers at all just now. */
export async function isWithinReach(address: string): Promise<boolean> {
	const answer = withLimit(fetchWithHeaders(`${address}/api/info`), ANSWER_LIMIT);
	return Boolean((await answer.catch(() => null))?.ok);
}

async function readClock(address: string): Promise<number | null> {
	const response = await fetchWithHeaders(`${address}/_timesync`);
	return Number.parseInt(await response.json(), 10) || null;
}
