/*
 * Drives the screen through its test IDs and checks which workspace requests it sends. The store
 * runs the real root reducer without middleware, so no request is answered by itself and a test
 * dispatches the failure that it needs. The servers database is real as well, and is emptied along
 * with the list of requests before each test. Saved workspaces and history rows are therefore
 * written before the screen is shown.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { legacy_createStore } from 'redux';
import { ComponentFrame } from '@/containers/ComponentFrame';
import database from '@/database/manager';
import { SERVERS_HISTORY_TABLE, SERVERS_TABLE } from '@/database/tables';
import UserPreferences from '@/database/userPreferences';
import { requestNewServer } from '@/lib/signals/newServerRequest';
import { CERTIFICATE_KEY } from '@/lib/storageKeys';
import { selectServerRequest, serverFailure, serverInitAdd, serverRequest } from '@/store/actions/server';
import { SERVER } from '@/store/actionTypes';
import type { AppAction } from '@/store/appAction';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { NewServerView } from '.';

const Stack = createNativeStackNavigator();
let requests: AppAction[];

beforeEach(async () => {
	requests = [];
	initStore(
		legacy_createStore((state: ReturnType<typeof rootReducer> | undefined, action: AppAction) => {
			// Recording happens on the way into the reducer. Just these two types are kept, so a
			// test can compare the whole list although other actions pass through as well.
			if (action.type === SERVER.REQUEST || action.type === SERVER.SELECT_REQUEST) requests.push(action);
			return rootReducer(state, action);
		})
	);
	// WatermelonDB permits a reset only inside a writer.
	await database.servers.write(() => database.servers.unsafeResetDatabase());
});

function show() {
	return render(
		<ComponentFrame sheet>
			<NavigationContainer>
				<Stack.Navigator>
					<Stack.Screen name='NewServerView' component={NewServerView} />
				</Stack.Navigator>
			</NavigationContainer>
		</ComponentFrame>
	);
}

const field = () => screen.getByTestId<HTMLInputElement>('new-server-view-input');
const type = (value: string) => fireEvent.change(field(), { target: { value } });
const press = (testID: string) => fireEvent.click(screen.getByTestId(testID));

test('a typed address is asked for, and stays with the complaint until it is changed', () => {
	show();
	press('new-server-view-button');
	expect(requests).toEqual([]);
	// This build knows no workspace that everybody may join.
	expect(screen.queryByTestId('new-server-view-open')).toBeNull();

	type('localhost:3000');
	press('new-server-view-button');
	expect(requests).toEqual([serverRequest('http://localhost:3000')]);
	expect(screen.queryByTestId('new-server-view-close')).toBeNull();

	// The dispatch comes from outside React's own events, so act is needed to have the screen
	// rendered again before the next line looks at it.
	act(() => store.dispatch(serverFailure('No such place')));
	expect(field().getAttribute('aria-label')).toContain('No such place');
	expect(field().value).toBe('localhost:3000');

	// Another try may fail for another reason.
	press('new-server-view-button');
	act(() => store.dispatch(serverFailure('Nobody there')));
	expect(field().getAttribute('aria-label')).toContain('Nobody there');
	// One character less is change enough to take the complaint away.
	type('localhost:300');
	expect(field().getAttribute('aria-label')).not.toContain('Nobody there');
});

test('a certificate is presented to its own workspace only', () => {
	UserPreferences.setString(`${CERTIFICATE_KEY}-https://a.example`, 'mine');
	show();
	// The field passes through the address that has a certificate and ends at another one. Nothing
	// may be carried over to the second address's key on the way.
	type('a.example');
	type('b.example');
	press('new-server-view-button');
	expect(UserPreferences.getString(`${CERTIFICATE_KEY}-https://b.example`)).toBeNull();
});

test('another part of the app can have a workspace asked for, also before the screen is there', () => {
	// This request is made before the screen exists and has to be picked up on mounting, while the
	// second one reaches a mounted screen. Both are sent without a press on the button.
	requestNewServer('early.example.com');
	show();
	expect(field().value).toBe('early.example.com');
	act(() => requestNewServer('chat.example.com'));
	expect(field().value).toBe('chat.example.com');
	expect(requests).toEqual([serverRequest('https://early.example.com'), serverRequest('https://chat.example.com')]);
});

test('who adds a further workspace can go back to the one before', async () => {
	const previous = 'https://a.example';
	await database.servers.write(() =>
		database.servers.get(SERVERS_TABLE).create(server => {
			// The address serves as the row's id. WatermelonDB would otherwise generate one, and
			// setting it goes through _raw.
			server._raw.id = previous;
			server.version = '7.0.0';
		})
	);
	store.dispatch(serverInitAdd(previous));
	const { unmount } = show();
	press('new-server-view-close');
	// The version comes from the database row written above, so the request follows the press only
	// after a while.
	await waitFor(() => expect(requests).toEqual([selectServerRequest(previous, '7.0.0')]));

	unmount();
	expect(store.getState().server.previousServer).toBeNull();
});

test('the last three workspaces that somebody has signed in to are offered, and can be forgotten', async () => {
	// Five rows, of which 'a' has no username and so doesn't count as signed in to. Of the other
	// four the newest three are expected, e, d and c, which leaves out b.
	for (const [url, username] of [['a'], ['b', 'bob'], ['c', 'bob'], ['d', 'bob'], ['e', 'eve']]) {
		await database.servers.write(() =>
			database.servers.get(SERVERS_HISTORY_TABLE).create(row => {
				row.url = `https://${url}.example`;
				row.username = username;
			})
		);
		// Keeps the rows apart on a clock that counts milliseconds, since the expected order is
		// newest first.
		await new Promise(resolve => setTimeout(resolve, 2));
	}
	show();
	fireEvent.click(await screen.findByTestId('servers-history-button'));
	const rows = () => screen.queryAllByLabelText(/^https:/).map(row => row.getAttribute('aria-label'));
	expect(rows()).toEqual(['https://e.example, eve', 'https://d.example, bob', 'https://c.example, bob']);

	press('servers-history-https://d.example-delete');
	const count = () => database.servers.get(SERVERS_HISTORY_TABLE).query().fetchCount();
	// Five rows less the deleted one. The sheet closes after a deletion, which is why no labels
	// are found next.
	await waitFor(async () => expect(await count()).toBe(4));
	await waitFor(() => expect(rows()).toEqual([]));

	press('servers-history-button');
	// Only e and c remain: b doesn't move up into the free place.
	expect(rows()).toHaveLength(2);
	press('servers-history-https://e.example');
	expect(requests).toEqual([serverRequest('https://e.example', 'eve', true)]);
});
