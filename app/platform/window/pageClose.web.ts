/** The page is about to go. What is sent right then still arrives; nothing that takes a pause does. */
export function onPageClose(listener: () => void): () => void {
	window.addEventListener('pagehide', listener);
	return () => window.removeEventListener('pagehide', listener);
}

let freeUntil = 0;

/** For so long nobody is asked. Browsers also take a mail or a call that begins for the end of the page. */
export function freePage(time = Number.POSITIVE_INFINITY): void {
	freeUntil = performance.now() + time;
}

/** For what the user has agreed to, or what another tab waits for. */
export function reloadPage(): void {
	freePage();
	window.location.reload();
}

const needs = new Set<() => boolean>();

export const isPageNeeded = (): boolean => [...needs].some(isNeeded => isNeeded());

/** The browser asks before its user closes the page or loads it anew, as long as this is needed. */
export function holdPage(isNeeded: () => boolean): () => void {
	const ask = (event: Event) => performance.now() > freeUntil && isNeeded() && event.preventDefault();
	window.addEventListener('beforeunload', ask);
	needs.add(isNeeded);
	return () => {
		window.removeEventListener('beforeunload', ask);
		needs.delete(isNeeded);
	};
}
