/*
 * Renders the rooms list for a user who has to change the password and checks the notice and its
 * logout button.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import database from '@/database/manager';
import { logout, setUser } from '@/store/actions/login';
import { rootReducer } from '@/store/rootReducer';
import { RoomsListView } from './RoomsListView';

test('who has to choose a new password is told so in place of the rooms, and can sign out', async () => {
	database.setActiveDB('https://chat.example');
	const store = createStore(rootReducer);
	store.dispatch(setUser({ id: 'me', requirePasswordChange: true }));
	// Replaced after setUser, which still has to reach the reducer. Later actions are recorded but
	// change nothing.
	const dispatch = jest.spyOn(store, 'dispatch').mockImplementation(action => action);
	render(
		<Provider store={store}>
			<RoomsListView />
		</Provider>
	);
	// Waits, as an activity indicator stands here while the rooms load.
	await screen.findByText('You need to change your password');
	fireEvent.click(screen.getByTestId('change-password-required-logout'));
	expect(dispatch).toHaveBeenCalledWith(logout());
});
