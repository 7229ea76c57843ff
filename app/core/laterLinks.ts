import { type AppLink, parseDeepLinking } from '@/lib/deepLinks';
import { onLink } from '@/platform/links';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { store } from '@/store/holder';

/** The start has settled by then; a link opened earlier would get in its way. */
const START_TAKES = 5000;

/** Opens the links that reach the running app. One that comes during the start waits for its end. */
export function openLaterLinks(): () => void {
	let started = false;
	/** Null for a link that leads nowhere. */
	let waiting: AppLink | null | undefined;

	const stopListening = onLink(url => {
		const link = parseDeepLinking(url);
		// The flow tells the user of a link that leads nowhere.
		if (started) store.dispatch(deepLinkingOpen(link));
		else waiting = link ?? waiting ?? null;
	});
	const timer = setTimeout(() => {
		started = true;
		if (waiting !== undefined) store.dispatch(deepLinkingOpen(waiting));
	}, START_TAKES);

	return () => {
		clearTimeout(timer);
		stopListening();
	};
}
