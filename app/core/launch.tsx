import { type ComponentType, lazy, Suspense, useEffect, useReducer } from 'react';
import { languageReady } from '@/i18n';
import log from '@/lib/log';
import { withLimit } from '@/lib/waits/withLimit';
import { unlockKeyValueStore } from '@/platform/storage/secureKeyValue';
import { claimTab, takeOver, waitForTab } from '@/platform/storage/singleTab';
import { loadFonts } from '@/theme/fonts';

/** Texts change their width when their font comes late, but nobody waits long for that. */
const PATIENCE_WITH_FONTS = 1000;

type LoadRoot = () => ComponentType;

/**
 * The system wants its root component at once, but the app's modules read stored preferences while they load, and open
 * the databases. So they are loaded only when the store of preferences is open and the databases are free. If that store
 * can't be opened, the app starts all the same.
 */
export function launch(loadRoot: LoadRoot): ComponentType {
	const Root = lazy(async () => {
		const texts = languageReady();
		const fonts = withLimit(loadFonts(), PATIENCE_WITH_FONTS);
		const [isFree] = await Promise.all([claimTab(), unlockKeyValueStore().catch(log), fonts]);
		const component = isFree ? loadRoot() : loadWaiting(loadRoot);
		// They are on their way while the app's modules load, which say nothing yet.
		await texts;
		return { default: component };
	});

	return () => (
		<Suspense fallback={null}>
			<Root />
		</Suspense>
	);
}

function loadWaiting(loadRoot: LoadRoot): ComponentType {
	// Not an import, which would make a further file of the app that the browser fetches only now.
	const { OtherTabView }: typeof import('./OtherTabView') = require('./OtherTabView');
	return () => <WhenFree waiting={OtherTabView} loadRoot={loadRoot} />;
}

interface WhenFreeProps {
	waiting: typeof import('./OtherTabView').OtherTabView;
	loadRoot: LoadRoot;
}

/** Another tab works with the databases. The app starts here once that one has closed, or the user has it moved over. */
function WhenFree({ waiting: Waiting, loadRoot }: WhenFreeProps) {
	const [isFree, setFree] = useReducer(() => true, false);
	useEffect(() => {
		waitForTab().then(setFree, log);
	}, []);
	if (!isFree) return <Waiting onTakeOver={takeOver} />;
	const App = loadRoot();
	return <App />;
}
