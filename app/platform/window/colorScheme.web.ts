/**
 * Answers from the browser's media query, so null never comes back here; whatever isn't dark
 * counts as light.
 */
const DARK = '(prefers-color-scheme: dark)';

export function getColorScheme(): 'light' | 'dark' | null {
	return window.matchMedia(DARK).matches ? 'dark' : 'light';
}

export function onColorSchemeChange(listener: () => void): () => void {
	const query = window.matchMedia(DARK);
	const report = () => listener();
	query.addEventListener('change', report);
	return () => query.removeEventListener('change', report);
}
