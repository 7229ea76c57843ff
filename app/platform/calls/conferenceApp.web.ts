import { getTestDouble } from '../testDoubles';

interface ConferenceApp {
	open(url: string): Promise<boolean>;
}

/** Browsers hold conferences themselves. */
export const openInConferenceApp = async (url: string): Promise<boolean> =>
	(await getTestDouble<ConferenceApp>('conferenceApp')?.open?.(url)) ?? false;
