import { lazy, Suspense, useReducer } from 'react';
import log from '@/lib/log';
import { unlockKeyValueStore } from '@/platform/storage/secureKeyValue';
import { claimTab, takeOver } from '@/platform/storage/singleTab';
import { loadFonts } from '@/theme/fonts';

/**
 * The system wants its root component at once, but the app's modules read stored preferences while they load, and open
 * the databases. So they are loaded only when the store of preferences is open and the databases are free. If that store
 * can't be opened, the app starts all the same.
 */
const Root = lazy(async () => {
	const [isFree] = await Promise.all([claimTab(), unlockKeyValueStore().catch(log), loadFonts()]);
	// Not imports, which would make further files of the app that the browser fetches only now.
	if (isFree) return { default: loadRoot() };
	const { OtherTabView }: typeof import('./OtherTabView') = require('./OtherTabView');
	return { default: () => <AfterTakeOver waiting={OtherTabView} /> };
});

function loadRoot() {
	const { Root }: typeof import('./Root') = require('./Root');
	return Root;
}

/** Another tab works with the databases. The app starts here as soon as the user has it moved over. */
function AfterTakeOver({ waiting: Waiting }: { waiting: typeof import('./OtherTabView').OtherTabView }) {
	const [isFree, setFree] = useReducer(() => true, false);
	if (!isFree) return <Waiting onTakeOver={() => takeOver().then(setFree)} />;
	const App = loadRoot();
	return <App />;
}

export function Launch() {
	return (
		<Suspense fallback={null}>
			<Root />
		</Suspense>
	);
}
