/*
 * Lets the user pick the room for shared content. The screen waits for two things, the rooms and
 * the shared files, and then passes the files, the text and the chosen rid on to ShareView. The
 * search text typed in the header feeds back into the room query, so the list narrows with it.
 * While no search is open, the list begins with the current workspace, where there are several to
 * choose from. Closing the screen leads to the inside of the app, once unsaved forms agree.
 */
import { useCallback, useEffect } from 'react';
import { FlatList, StyleSheet, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { DirectoryItem } from '@/containers/DirectoryItem';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import * as List from '@/containers/List';
import { NothingFound } from '@/containers/NothingFound';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { ServerItem } from '@/containers/ServerItem';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { getRoomAvatar, getRoomTitle } from '@/helpers/rooms';
import { mayLeaveForms } from '@/helpers/unsavedForms';
import i18n, { type MessageKey } from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { onBackPress } from '@/platform/input/backButton';
import { appStart } from '@/store/actions/app';
import { RootEnum, SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useSearchableHeader } from '@/views/roomInfo/useSearchableHeader';
import { useSharingServers } from '../useSharingServers';
import { useSharedContent } from './useSharedContent';
import { useSharingRooms } from './useSharingRooms';

/** The rooms that may get what another app has shared. */
export function ShareListView() {
	const { bottom } = useSafeAreaInsets();
	const navigation = useAppNavigation();
	const { isSearching, searchText } = useSearch();
	const rooms = useSharingRooms(searchText);
	const content = useSharedContent();
	const usesRealNames = Boolean(useSetting('UI_Use_Real_Name'));
	// Passed as a function, so the store is read at the moment of the question and not at the last
	// render.
	useLeaveGuard(() => !!store.getState().share.params.isWritten);
	// Undefined means not read yet. An empty list of rooms is truthy and passes, so a search
	// without a match reaches the FlatList and its NothingFound instead of spinning on.
	if (!rooms || !content) {
		return (
			<SafeAreaContainer testID='share-list-view'>
				<VQActivityIndicator />
			</SafeAreaContainer>
		);
	}

	// content holds the text as it was when this screen mounted. The store is read again on the
	// tap, and its text comes after the spread, so the newer one wins.
	const share = (rid: string) => {
		const { text } = store.getState().share.params;
		navigation.navigate('ShareView', { ...content, text, rid, isShareExtension: true });
	};
	return (
		<SafeAreaContainer testID='share-list-view'>
			<FlatList
				data={rooms}
				extraData={usesRealNames}
				keyExtractor={({ rid }) => rid}
				renderItem={({ item }) => (
					<DirectoryItem
						{...describe(item, usesRealNames)}
						avatar={getRoomAvatar(item)}
						type={item.prid ? 'discussion' : item.t}
						rid={item.rid}
						teamMain={item.teamMain ?? undefined}
						onPress={() => share(item.rid)}
						testID={`share-extension-item-${item.name}`}
					/>
				)}
				ItemSeparatorComponent={List.Separator}
				ListHeaderComponent={isSearching ? null : ListHeader}
				ListFooterComponent={rooms.length ? List.Separator : null}
				ListEmptyComponent={searchText ? NothingFound : null}
				keyboardShouldPersistTaps='always'
				contentContainerStyle={{ paddingBottom: bottom }}
			/>
		</SafeAreaContainer>
	);
}

/** Its title, and what else there is to tell of it. */
function describe(room: Subscription, usesRealNames: boolean) {
	const { t, name, fname, prid, topic } = room;
	// A discussion goes by its fname whatever the setting says; other rooms do so just with real
	// names on. With prid set, name 'x7f' and fname 'Plans', the title is 'Plans'. An empty fname
	// falls back to name, and if that is empty too, to getRoomTitle.
	const showsDisplayName = Boolean(prid || usesRealNames) && Boolean(fname);
	const title = (showsDisplayName ? fname : name) || getRoomTitle(room);
	if (t === SubscriptionType.CHANNEL || t === SubscriptionType.GROUP) return { title, description: topic ?? undefined };
	// For a direct chat this is the name that the title leaves out. With name 'alice' and fname
	// 'Alice B', real names on give the title 'Alice B' and the description 'alice'; with them off
	// the two change places. Null becomes undefined.
	return { title, description: (t === SubscriptionType.DIRECT && usesRealNames ? name : fname) ?? undefined };
}

/**
 * Leaves the sharing for the normal app. If the user chooses to stay with an unsaved form, nothing
 * is dispatched.
 */
async function giveUp(): Promise<void> {
	if (await mayLeaveForms()) store.dispatch(appStart({ root: RootEnum.ROOT_INSIDE }));
}

function useSearch() {
	// giveUp lives outside the component and captures nothing, so the empty dependency list can't
	// go stale.
	const left = useCallback(() => <HeaderButton.CloseModal onPress={giveUp} testID='share-extension-close' />, []);
	const title = i18n.t('Send_to');
	const search = useSearchableHeader({
		title,
		left,
		buttonTestID: 'share-extension-search',
		fieldTestID: 'share-extension-search-input'
	});
	const { isSearching, cancel } = search;
	// During a search the back button ends the search instead of leaving the screen; true reports
	// the press as handled. What onBackPress returns becomes the cleanup of the effect, so the
	// handler goes when the search closes.
	useEffect(() => {
		if (!isSearching) return;
		return onBackPress(() => {
			cancel();
			return true;
		});
	}, [isSearching, cancel]);
	return search;
}

/** The workspace, where there is a choice, above the title of the rooms. */
function ListHeader() {
	const navigation = useAppNavigation();
	const current = useAppSelector(({ server }) => server.server);
	const servers = useSharingServers();
	// Undefined when the current workspace isn't among those that can be shared to. The section
	// below is then left out, as it is when there is just one workspace.
	const server = servers.find(({ id }) => id === current);
	return (
		<>
			{servers.length !== 1 && server && (
				<>
					<SectionHeader title='Select_Server' />
					<ServerItem item={server} hasCheck={false} onPress={() => navigation.navigate('SelectServerView')} />
					<List.Separator />
				</>
			)}
			<SectionHeader title='Chats' />
		</>
	);
}

function SectionHeader({ title }: { title: MessageKey }) {
	const { colors } = useTheme();
	return (
		<>
			<Text role='heading' style={[styles.section, { color: colors.fontTitlesLabels }]}>
				{i18n.t(title)}
			</Text>
			<List.Separator />
		</>
	);
}

const styles = StyleSheet.create({
	section: { ...sharedStyles.textRegular, fontSize: 17, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 8 }
});
