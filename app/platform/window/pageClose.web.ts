/** The page is about to go. What is sent right then still arrives; nothing that takes a pause does. */
export function onPageClose(listener: () => void): () => void {
	window.addEventListener('pagehide', listener);
	return () => window.removeEventListener('pagehide', listener);
}

let isLeaving = false;

/** For what the user has agreed to, or what another tab waits for: nobody is asked. */
export function reloadPage(): void {
	isLeaving = true;
	window.location.reload();
}

/** The browser asks before its user closes the page or loads it anew, as long as this is needed. */
export function holdPage(isNeeded: () => boolean): () => void {
	const ask = (event: Event) => !isLeaving && isNeeded() && event.preventDefault();
	window.addEventListener('beforeunload', ask);
	return () => window.removeEventListener('beforeunload', ask);
}
