import { type AppLink, parseDeepLinking } from '@/lib/addresses/deepLinks';
import { onLink } from '@/platform/links';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';

/** A start that asks for the screen lock or hangs keeps no link back any longer. */
const START_TAKES_AT_MOST = 5000;

/** The first screens are there. A link opened earlier would get in the start's way. */
function hasStarted(): boolean {
	const { root, ready } = store.getState().app;
	return ready && !!root && root !== RootEnum.ROOT_LOADING;
}

/** Each link takes the place of the one before. What is shared belongs to nobody else, and nobody has seen it yet. */
function withShared(before: AppLink | null | undefined, link: AppLink): AppLink {
	if (before?.kind !== 'shared' || link.kind !== 'shared') return link;
	const join = (name: 'text' | 'mediaUris', between: string) =>
		[before[name], link[name]].filter(Boolean).join(between) || undefined;
	return { kind: 'shared', text: join('text', '\n'), mediaUris: join('mediaUris', ',') };
}

/** Opens the links that reach the running app. One that comes during the start waits for its end. */
export function openLaterLinks(): () => void {
	let isOpen = false;
	/** Null for a link that leads nowhere. */
	let waiting: AppLink | null | undefined;

	const stopListening = onLink(url => {
		const link = parseDeepLinking(url);
		// The flow tells the user of a link that leads nowhere.
		if (isOpen) store.dispatch(deepLinkingOpen(link));
		else waiting = link ? withShared(waiting, link) : (waiting ?? null);
	});
	const open = () => {
		isOpen = true;
		stopWaiting();
		if (waiting !== undefined) store.dispatch(deepLinkingOpen(waiting));
	};
	const timer = setTimeout(open, START_TAKES_AT_MOST);
	const stopWatching = store.subscribe(() => hasStarted() && open());
	const stopWaiting = () => {
		clearTimeout(timer);
		stopWatching();
	};

	return () => {
		stopWaiting();
		stopListening();
	};
}
