import { lazy, Suspense } from 'react';
import log from '@/lib/log';
import { unlockKeyValueStore } from '@/platform/secureKeyValue';
import { loadFonts } from '@/theme/fonts';

/**
 * The system wants its root component at once, but the app's modules read stored preferences while they load. So
 * they are loaded only when the store that keeps those is open. If it can't be opened, the app starts all the same.
 */
const Root = lazy(async () => {
	await Promise.all([unlockKeyValueStore().catch(log), loadFonts()]);
	// Not an import, which would make a second file of the app that the browser fetches only now.
	const app: typeof import('./Root') = require('./Root');
	return { default: app.Root };
});

export function Launch() {
	return (
		<Suspense fallback={null}>
			<Root />
		</Suspense>
	);
}
