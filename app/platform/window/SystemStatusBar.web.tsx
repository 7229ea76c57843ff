import { useEffect } from 'react';

interface SystemStatusBarProps {
	/** The colour of the icons and texts in the bar: dark ones on a light background. */
	style: 'light' | 'dark';
	backgroundColor: string;
}

/** Browsers colour their own bar after the page's `theme-color` and pick readable icons themselves. */
export function SystemStatusBar({ backgroundColor }: SystemStatusBarProps) {
	useEffect(() => {
		let tag = document.querySelector<HTMLMetaElement>('meta[name="theme-color"]');
		if (!tag) {
			tag = document.createElement('meta');
			tag.name = 'theme-color';
			document.head.append(tag);
		}
		tag.content = backgroundColor;
	}, [backgroundColor]);
	return null;
}
