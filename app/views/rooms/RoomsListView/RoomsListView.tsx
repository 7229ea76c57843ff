import { startTransition, useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { type CellRendererProps, FlatList, type FlatListProps, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDispatch } from 'react-redux';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { BackgroundContainer } from '@/containers/BackgroundContainer';
import { type ListedRoom, RoomItemContainer } from '@/containers/RoomItem';
import { useRowHeight } from '@/containers/RoomItem/useRowHeight';
import { useRowLook } from '@/containers/RoomItem/useRowLook';
import { useMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { isRoomCovered, useAppNavigation } from '@/lib/navigation/navigationService';
import { isTablet } from '@/platform/device';
import { Box } from '@/platform/elements/Box';
import { RefreshControl } from '@/platform/lists/RefreshControl';
import { SteadyList } from '@/platform/lists/SteadyList';
import { nextPicture } from '@/platform/window/nextPicture';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { readAgain } from '@/services/messages/reading/readMessages';
import { goRoom } from '@/services/rooms/goRoom';
import { roomsRequest } from '@/store/actions/rooms';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { MAX_SIDEBAR_WIDTH } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import { SupportedVersionsExpired } from '@/views/start/SupportedVersions/SupportedVersionsExpired';
import { ChangePasswordRequired } from './ChangePasswordRequired';
import { isGroupHeader, type RoomsListEntry } from './groupRooms';
import { ListHeader } from './ListHeader';
import { type FoundRoom, useRoomsSearch } from './roomsSearch';
import { SectionHeader, useSectionHeaderHeight } from './SectionHeader';
import { useStoodThere } from './useStoodThere';
import { useSubscriptions } from './useSubscriptions';

const INITIAL_ROWS = isTablet ? 20 : 12;

/** How many heights of the list are drawn, so that a quick scroll meets no blank rows. */
const DRAWN_HEIGHTS = 9;

export function RoomsListView() {
	const { subscriptions, loading } = useSubscriptions();
	const { searchEnabled, searching, searchResults } = useRoomsSearch();
	// Rooms of two workspaces may have the same ids: no row may outlast the switch.
	const changingServer = useAppSelector(state => state.server.changingServer);
	const requirePasswordChange = useAppSelector(state => getUserSelector(state).requirePasswordChange);
	const isExpired = useAppSelector(state => state.supportedVersions.status === 'expired');
	if (loading || changingServer) return <VQActivityIndicator />;
	if (isExpired) return <SupportedVersionsExpired />;
	if (requirePasswordChange) return <ChangePasswordRequired />;
	if (!searchEnabled) return <List entries={subscriptions} />;
	if (searchResults.length) return <SearchResults results={searchResults} searching={searching} />;
	return searching ? <VQActivityIndicator /> : <BackgroundContainer text={i18n.t('No_rooms_found')} />;
}

function List({ entries }: { entries: readonly RoomsListEntry[] }) {
	const { notePress, onScroll, meant } = useStoodThere(entries);
	return (
		<View style={styles.list} onStartShouldSetResponderCapture={notePress}>
			<SteadyList {...useListProps(entries, { meant })} onScroll={onScroll} ListHeaderComponent={ListHeader} />
		</View>
	);
}

/** Of other results what fits on the screen is there first, and the rest once that can be seen. */
function SearchResults({ results, searching }: { results: readonly FoundRoom[]; searching: boolean }) {
	const list = useRef<FlatList<RoomsListEntry>>(null);
	const hasScrolled = useRef(false);
	const [drawn, setDrawn] = useState(results);
	const areOther = drawn.some((room, index) => room !== results[index]);
	useLayoutEffect(() => {
		// Scrolling takes a layout of its own.
		if (areOther && hasScrolled.current) list.current?.scrollToOffset({ offset: 0, animated: false });
	}, [areOther]);
	useEffect(() => {
		let isLatest = true;
		void nextPicture().then(() => isLatest && startTransition(() => setDrawn(results)));
		return () => {
			isLatest = false;
		};
	}, [results]);
	return (
		<FlatList
			{...useListProps(areOther ? results.slice(0, INITIAL_ROWS) : results, { searching })}
			ref={list}
			onScroll={({ nativeEvent }) => {
				hasScrolled.current = nativeEvent.contentOffset.y !== 0;
			}}
			ListFooterComponent={searching ? <VQActivityIndicator /> : null}
		/>
	);
}

interface ListOptions {
	readonly searching?: boolean;
	/** Of a pressed room: the one to open. */
	readonly meant?: (room: ListedRoom) => ListedRoom | undefined;
}

function useListProps(
	entries: readonly RoomsListEntry[],
	{ searching = false, meant = itself }: ListOptions
): FlatListProps<RoomsListEntry> {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	// A device that has been emptied gets its rooms only after the login. What has failed is tried again.
	const isFetching = useAppSelector(({ meteor, login, rooms }) => {
		const hasFailed = login.failure || rooms.failure;
		return meteor.connecting || login.isFetching || rooms.isFetching || hasFailed;
	});
	const refreshing = useAppSelector(state => state.rooms.refreshing);
	const dispatch = useDispatch();
	return {
		data: entries,
		renderItem: useRenderEntry(meant),
		CellRendererComponent: Cell,
		keyExtractor: entry => entry.rid,
		getItemLayout: useGetItemLayout(entries),
		initialNumToRender: INITIAL_ROWS,
		windowSize: DRAWN_HEIGHTS,
		keyboardShouldPersistTaps: 'always',
		refreshControl: (
			<RefreshControl
				refreshing={refreshing}
				onRefresh={() => !searching && dispatch(roomsRequest({ allData: true }))}
				tintColor={colors.fontSecondaryInfo}
			/>
		),
		ListEmptyComponent: <BackgroundContainer text={i18n.t('No_rooms_found')} loading={isFetching} />,
		style: { backgroundColor: colors.surfaceRoom },
		contentContainerStyle: { flexGrow: 1, paddingBottom: bottom }
	};
}

/** Holds a row, and does nothing else that a view could do: that would take time in each of them. */
const Cell = ({ cellKey: _key, index: _index, item: _item, ...holder }: CellRendererProps<RoomsListEntry>) => (
	<Box {...holder} />
);

const itself = (room: ListedRoom): ListedRoom => room;

function useRenderEntry(meant: (room: ListedRoom) => ListedRoom | undefined) {
	const look = useRowLook();
	const isMasterDetail = useMasterDetail();
	// On a phone the open room covers the list, which then needn't be drawn again for it.
	const openRoom = useAppSelector(state => (isMasterDetail ? state.room.subscribedRoom : undefined));
	const { width: windowWidth } = useResponsiveLayout();
	const width = isMasterDetail ? MAX_SIDEBAR_WIDTH : windowWidth;
	const onPress = useOpenRoom(meant);

	return useCallback(
		({ item }: { item: RoomsListEntry }) =>
			isGroupHeader(item) ? (
				<SectionHeader header={item.rid} />
			) : (
				<RoomItemContainer
					item={item}
					{...look}
					isFocused={item.rid === openRoom}
					swipeEnabled={!(item.search || item.joinCodeRequired)}
					width={width}
					onPress={onPress}
				/>
			),
		[look, openRoom, width, onPress]
	);
}

/** The same function for as long as the screen lives, so that no row redraws for its sake. */
function useOpenRoom(meant: (room: ListedRoom) => ListedRoom | undefined): (room: ListedRoom) => void {
	const navigation = useAppNavigation();
	const { stopSearch } = useRoomsSearch();
	return useCallback(
		pressed => {
			const room = meant(pressed);
			if (!room || !navigation.isFocused()) return;
			void readAgain(room.rid, connectedWorkspace());
			// A second tap may come while the first one's screen slides in.
			if (!isRoomCovered(room.rid)) return;
			logEvent(events.RL_GO_ROOM);
			stopSearch();
			goRoom({ item: room }).catch(log);
		},
		[meant, navigation, stopSearch]
	);
}

/** All rows have one height and all headers another, so that none has to be measured. */
function useGetItemLayout(entries: readonly RoomsListEntry[]) {
	const row = useRowHeight();
	const header = useSectionHeaderHeight();

	return useMemo(() => {
		const headers = entries.flatMap((entry, index) => (isGroupHeader(entry) ? [index] : []));
		return (_: unknown, index: number) => {
			const headersAbove = headers.filter(place => place < index).length;
			const offset = headersAbove * header + (index - headersAbove) * row;
			return { index, offset, length: headers.includes(index) ? header : row };
		};
	}, [entries, row, header]);
}

const styles = StyleSheet.create({ list: { flex: 1 } });
