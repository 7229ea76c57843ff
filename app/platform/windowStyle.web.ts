/**
 * A page has no navigation bar. What the browser itself draws around and inside it (scroll bars, form
 * controls, the area behind an overscrolled page) follows the same choice.
 */
export function setNavigationBarStyle(style: 'dark-content' | 'light-content'): void {
	document.documentElement.style.colorScheme = style === 'dark-content' ? 'light' : 'dark';
}

export async function setRootBackgroundColor(color: string): Promise<void> {
	document.documentElement.style.backgroundColor = color;
	document.body.style.backgroundColor = color;
}
