/*
 * Reads and changes the selection that lives in the store, so that it can be used beyond the
 * screen that picks. Mounting puts the user into a group, toggling adds or removes by name, and
 * unmounting clears everything.
 */
import { useEffect } from 'react';
import { useDispatch } from 'react-redux';
import { showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { addUser, removeUser, reset } from '@/store/actions/selectedUsers';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';
import type { SelectedUser } from '@/store/types';
import { useAppSelector } from '@/store/useAppSelector';

/** The people picked so far. They are forgotten when the screen is left. Of a group, the user is always one. */
export function useSelection(maxUsers = 0) {
	const dispatch = useDispatch();
	const users = useAppSelector(state => state.selectedUsers.users);
	const isGroup = maxUsers > 2;

	// The cleanup also runs if `isGroup` changes, which empties the selection before the user is
	// added anew.
	useEffect(() => {
		const { id, username, name } = getUserSelector(store.getState());
		if (isGroup && id && username) dispatch(addUser({ _id: id, name: username, fname: name }));
		return () => void dispatch(reset());
	}, [dispatch, isGroup]);

	function toggleUser(user: SelectedUser): void {
		// Without this the user could tick themselves out of their own group.
		if (isGroup && user.name === getUserSelector(store.getState()).username) return;
		if (users.some(({ name }) => name === user.name)) {
			logEvent(events.SELECTED_USERS_REMOVE_USER);
			dispatch(removeUser(user));
		} else if (isGroup && users.length >= maxUsers) {
			// The user takes one of the places: with `maxUsers` 3, two others fit. At 2 or less
			// there is no limit here.
			showErrorAlert(i18n.t('Max_number_of_users_allowed_is_number', { maxUsers }), i18n.t('Oops'));
		} else {
			logEvent(events.SELECTED_USERS_ADD_USER);
			dispatch(addUser(user));
		}
	}

	return { users, toggleUser };
}
