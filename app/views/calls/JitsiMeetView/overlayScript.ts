/**
 * Runs in the conference's page and tells the app while a dialog or the side panel is open there, which the app's own button
 * would cover.
 */
export const overlayScript = `(() => {
	let told = false;
	let isWaiting = false;
	const look = () => {
		isWaiting = false;
		const hideFab =
			!!document.querySelector('[role="dialog"], [role="menu"], [aria-modal="true"]') ||
			!!document.getElementById('sideToolbarContainer')?.childElementCount;
		if (hideFab === told) return;
		told = hideFab;
		window.ReactNativeWebView?.postMessage(JSON.stringify({ hideFab }));
	};
	new MutationObserver(() => {
		if (!isWaiting) requestAnimationFrame(look);
		isWaiting = true;
	}).observe(document.body, { childList: true, subtree: true });
})();
true;`;
