import type { Page } from '@playwright/test';

/**
 * Milliseconds from an act in the page until the screen shows an element with this text. Both are given as they are
 * written in the page: the act as source, the element as selector.
 */
export function timeUntilPainted(page: Page, act: string, selector: string, text: string): Promise<number> {
	return page.evaluate(`new Promise(resolve => {
		const isThere = () => document.querySelector(${JSON.stringify(selector)})?.textContent.includes(${JSON.stringify(text)});
		const start = performance.now();
		const look = () => {
			if (!isThere()) return requestAnimationFrame(look);
			// The frame is painted once this callback has ended, and the next message comes after it.
			const { port1, port2 } = new MessageChannel();
			port1.onmessage = () => resolve(performance.now() - start);
			port2.postMessage(null);
		};
		requestAnimationFrame(look);
		${act};
	})`);
}
