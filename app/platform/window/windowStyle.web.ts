/**
 * A page has no navigation bar. What the browser itself draws around and inside it (scroll bars, form
 * controls, the area behind an overscrolled page) follows the same choice.
 */
export function setNavigationBarStyle(style: 'dark-content' | 'light-content'): void {
	const colorScheme = style === 'dark-content' ? 'light' : 'dark';
	document.documentElement.style.colorScheme = colorScheme;
	// The page begins with it the next time, before the app has loaded.
	window.localStorage.setItem('colorScheme', colorScheme);
}

export async function setRootBackgroundColor(color: string): Promise<void> {
	document.documentElement.style.backgroundColor = color;
	document.body.style.backgroundColor = color;
}
