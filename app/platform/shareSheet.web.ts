/** The system's own way of handing something to another app. Many browsers have none. */
import { getTestDouble } from './testDoubles';

interface ShareSheet {
	shareText(text: string, title?: string): Promise<void>;
}

const double = () => getTestDouble<ShareSheet>('shareSheet');

export const hasShareSheet = (): boolean => !!double() || 'share' in navigator;

/** Resolves also when the user thinks better of it. */
export async function shareText(text: string, title?: string): Promise<void> {
	const share = double()?.shareText ?? (shared => navigator.share({ text: shared, title }));
	await share(text, title).catch(error => {
		if (!(error instanceof DOMException) || error.name !== 'AbortError') throw error;
	});
}
