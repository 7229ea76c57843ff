/** The page is about to go. What is sent right then still arrives; nothing that takes a pause does. */
export function onPageClose(listener: () => void): () => void {
	window.addEventListener('pagehide', listener);
	return () => window.removeEventListener('pagehide', listener);
}
