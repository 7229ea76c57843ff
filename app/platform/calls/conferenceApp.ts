import { openUrl } from '../links';

/** The makers of conferences have an app for such devices, which the user may not have installed. */
export const hasConferenceApp = (): boolean => true;

/** Whether the conference goes on in the app of its makers, where the user has that. */
export async function openInConferenceApp(url: string): Promise<boolean> {
	try {
		await openUrl(url.replace(/^https?:/, 'org.jitsi.meet:'));
		return true;
	} catch {
		return false;
	}
}
