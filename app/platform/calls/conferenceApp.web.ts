/*
 * Without a test double, a page reports no conference app and answers every request to open one
 * with false.
 */
import { getTestDouble } from '../testDoubles';

interface ConferenceApp {
	open(url: string): Promise<boolean>;
}

const double = () => getTestDouble<ConferenceApp>('conferenceApp');

/** Browsers hold conferences themselves. */
export const hasConferenceApp = (): boolean => !!double();

export const openInConferenceApp = async (url: string): Promise<boolean> => (await double()?.open?.(url)) ?? false;
