/*
 * Runs init once for each row of a table of launches and compares the dispatched actions, in their
 * order, with the expected ones. A row sets what the mocked notification modules answer, which
 * root the store has, and which link stands in the page's address. The store is a fake whose state
 * comes from the real reducer, and it has to be in place before init runs.
 */
import { getInitialMediaCallEvents } from '@/notifications/mediaCallEvents';
import { getInitialNotification, initializePushNotifications, onNotification } from '@/notifications/push';
import { appInit, appInitLocalSettings, appStart } from '@/store/actions/app';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import type { AppAction } from '@/store/appAction';
import { RootEnum } from '@/store/enums';
import { type AppStore, initStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { init } from './startUp';

jest.mock('@/notifications/push');
jest.mock('@/notifications/mediaCallEvents');

/**
 * It has no `configured` key, by which init tells a tapped notification from a window made anew.
 */
const opened = { identifier: '1', payload: { message: '', title: '', ejson: '{}', notId: '1' } };
const link = 'sorvel://room?host=chat.example.org&rid=GENERAL';
const linkOpened = deepLinkingOpen({ host: 'chat.example.org', rid: 'GENERAL' });

interface Launch {
	push?: typeof opened | { configured: true };
	root?: RootEnum;
	conferenceCall?: boolean;
	voiceCall?: boolean;
	link?: string;
}

// The third column leaves out appInitLocalSettings, which init dispatches before it looks at what
// opened the app.
test.each<[string, Launch, AppAction[]]>([
	['nothing', {}, [appInit()]],
	['a link', { link }, [linkOpened]],
	['a link to nowhere', { link: 'sorvel://nowhere' }, [appInit()]],
	['a notification, whatever else there is', { push: opened, conferenceCall: true, link }, []],
	['a new window while there is no root', { push: { configured: true }, link }, [appInit()]],
	['a new window of the running app', { push: { configured: true }, root: RootEnum.ROOT_INSIDE, link }, []],
	['an answered conference call', { conferenceCall: true, link }, [appInit()]],
	['an answered voice call', { voiceCall: true, link }, []]
])('starts from %s', async (_, launch, expected) => {
	const dispatched = recordActions(launch.root);
	jest.mocked(initializePushNotifications).mockResolvedValue(launch.push);
	jest.mocked(getInitialNotification).mockResolvedValue(!!launch.conferenceCall);
	jest.mocked(getInitialMediaCallEvents).mockResolvedValue(!!launch.voiceCall);
	// The link has its own ? and &, so unencoded its rid would become a parameter of the page. A
	// row without a link resets the address, or the link of an earlier row would stay.
	window.history.replaceState(null, '', launch.link ? `/?link=${encodeURIComponent(launch.link)}` : '/');

	await init();

	expect(dispatched).toEqual([appInitLocalSettings(), ...expected]);
	// onNotification is a mock that dispatches nothing, so the call itself is checked; the
	// comparison by identity picks the one row that uses `opened`.
	if (launch.push === opened) expect(onNotification).toHaveBeenCalledWith(opened);
});

function recordActions(root?: RootEnum): AppAction[] {
	const dispatched: AppAction[] = [];
	// Reducing from undefined gives a whole state with the defaults of the real reducers.
	const state = rootReducer(undefined, root ? appStart({ root }) : appInit());
	// Actions are recorded but never reduced, so init sees the same state from beginning to end.
	initStore({ getState: () => state, dispatch: action => dispatched.push(action) } as Partial<AppStore> as AppStore);
	return dispatched;
}
