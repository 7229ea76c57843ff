import fetchWithHeaders from './httpIdentity';
import { Silence } from './sdk/answerLimit';

const soon = { silence: Silence.MOMENT };

/** The workspace's clock in milliseconds, null when it doesn't answer in time. */
export async function getServerTimeSync(address: string): Promise<number | null> {
	const clock = fetchWithHeaders<unknown>(`${address}/_timesync`, soon, response => response.json());
	return Number.parseInt(String(await clock.catch(() => null)), 10) || null;
}

/** Whether the workspace answers at all just now. */
export const isWithinReach = (address: string): Promise<boolean> =>
	fetchWithHeaders(`${address}/api/info`, soon, ({ ok }) => ok).catch(() => false);
