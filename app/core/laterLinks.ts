import { type AppLink, parseDeepLinking } from '@/lib/deepLinks';
import { onLink } from '@/platform/links';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { store } from '@/store/holder';

/** The start has settled by then; a link opened earlier would get in its way. */
const START_TAKES = 5000;

/** Each link takes the place of the one before. What is shared belongs to nobody else, and nobody has seen it yet. */
function withShared(before: AppLink | null | undefined, link: AppLink): AppLink {
	if (before?.kind !== 'shared' || link.kind !== 'shared') return link;
	const join = (name: 'text' | 'mediaUris', between: string) =>
		[before[name], link[name]].filter(Boolean).join(between) || undefined;
	return { kind: 'shared', text: join('text', '\n'), mediaUris: join('mediaUris', ',') };
}

/** Opens the links that reach the running app. One that comes during the start waits for its end. */
export function openLaterLinks(): () => void {
	let started = false;
	/** Null for a link that leads nowhere. */
	let waiting: AppLink | null | undefined;

	const stopListening = onLink(url => {
		const link = parseDeepLinking(url);
		// The flow tells the user of a link that leads nowhere.
		if (started) store.dispatch(deepLinkingOpen(link));
		else waiting = link ? withShared(waiting, link) : (waiting ?? null);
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
