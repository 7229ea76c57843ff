/*
 * Joins search, proposals and selection into one screen for picking people. Until there is a
 * search result, the list proposes direct messages that aren't group chats. A press on a row or on
 * a chip goes through the same toggle into the store, and the users that come back from there set
 * the ticks and the header's button. That button calls the route's `nextAction`, which gets no
 * arguments.
 */
import { useLayoutEffect } from 'react';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { UserItem } from '@/containers/UserItem';
import { getRoomTitle, isGroupChat } from '@/helpers/rooms';
import i18n from '@/i18n';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { useLoadingOverlay } from '@/lib/signals/loadingOverlay';
import type { Found } from '@/services/rooms/search';
import { store } from '@/store/holder';
import type { RootState } from '@/store/rootReducer';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { PeopleList } from '../PeopleList';
import type { SelectedUsersViewParams } from '../params';
import { usePeopleSearch } from '../usePeopleSearch';
import { Selection } from './Selection';
import { useDirectMessages } from './useDirectMessages';
import { useSelection } from './useSelection';

/** Picks people for what comes next: a new room, or further members of one. */
export function SelectedUsersView() {
	const { params = {} } = useAppRoute<'SelectedUsersView'>();
	const { colors } = useTheme();
	const directMessages = useDirectMessages();
	const { search, isSearching, found } = usePeopleSearch();
	const { users, toggleUser } = useSelection(params.maxUsers);
	useLoadingOverlay(useAppSelector(isBusy));
	useHeader(params, users.length);

	const renderPerson = (person: Found) => {
		// A person with `search` set has the user name in `username`, any other in `name`. The
		// tick is found by this name and not by `_id`, so both kinds of row must come to the same
		// name for the same person.
		const username = (person.search ? person.username : person.name) ?? '';
		const isChecked = users.some(({ name }) => name === username);
		return (
			<UserItem
				name={getRoomTitle(person)}
				username={username}
				onPress={() => toggleUser({ _id: person._id ?? '', name: username, fname: person.fname ?? undefined })}
				icon={isChecked ? 'checkbox-checked' : 'checkbox-unchecked'}
				iconColor={colors.fontHint}
				isChecked={isChecked}
				testID={`select-users-view-item-${person.name}`}
			/>
		);
	};
	return (
		<SafeAreaContainer testID='select-users-view'>
			<PeopleList
				people={found ?? directMessages.filter(room => !isGroupChat(room))}
				header={<Selection users={users} onPress={toggleUser} onSearch={search} />}
				renderPerson={renderPerson}
				isSearching={isSearching}
				isResult={!!found}
			/>
		</SafeAreaContainer>
	);
}

/**
 * Shared by the overlay, which follows it from render to render, and by the button, which asks the
 * store afresh at the moment of the press.
 */
const isBusy = ({ selectedUsers, createChannel }: RootState) => selectedUsers.loading || createChannel.isFetching;

function useHeader(params: SelectedUsersViewParams, picked: number): void {
	const navigation = useAppNavigation();
	const {
		title = i18n.t('Select_Members'),
		buttonText,
		nextAction,
		maxUsers,
		showButton = false,
		showSkipText = true
	} = params;
	const skip = showSkipText ? i18n.t('Skip') : '';
	// With nobody picked the label is the one for skipping, or empty, and an empty label hides the
	// button altogether.
	const label = picked > 0 ? buttonText || i18n.t('Next') : skip;
	// The user is one of the group's members.
	const isGroup = !!maxUsers && maxUsers > 2 && picked > 1;
	// With `maxUsers` 5, the user alone counts as 1 and gets no button; one more person makes 2
	// and it appears. With `maxUsers` 2 it takes `showButton`, and without a `maxUsers` the label
	// alone decides.
	const isShown = !!label && (!maxUsers || showButton || isGroup);

	// A layout effect sets the header before the screen is painted, so title and button don't lag
	// behind the selection.
	useLayoutEffect(() => {
		// A second press comes before the cover.
		const goOn = () => !isBusy(store.getState()) && nextAction?.();
		navigation.setOptions({
			title,
			headerRight: () =>
				isShown && (
					<HeaderButton.Container>
						<HeaderButton.Item title={label} onPress={goOn} testID='selected-users-view-submit' />
					</HeaderButton.Container>
				)
		});
	}, [navigation, title, label, isShown, nextAction]);
}
