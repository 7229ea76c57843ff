import { memo, useCallback, useMemo } from 'react';
import { FlatList } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BackgroundContainer } from '@/containers/BackgroundContainer';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import { type ListedRoom, RoomItemContainer } from '@/containers/RoomItem';
import { useRowLook } from '@/containers/RoomItem/useRowLook';
import { useRowWidth } from '@/containers/RoomItem/useRowWidth';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { getIsMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { isTablet } from '@/platform/device';
import { goRoom } from '@/services/rooms/goRoom';
import { DisplayMode, SubscriptionType } from '@/store/enums';
import { getInquiryQueueSelector } from '@/store/selectors';
import type { Inquiry } from '@/store/types';
import { useAppSelector } from '@/store/useAppSelector';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { useTheme } from '@/theme/ThemeContext';

/** The customers' chats that wait for an agent. */
export function QueueListView() {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const { rowHeight, rowHeightCondensed } = useResponsiveLayout();
	const isCondensed = useAppSelector(state => state.sortPreferences.displayMode === DisplayMode.Condensed);
	const height = isCondensed ? rowHeightCondensed : rowHeight;
	useSheetHeader({ title: i18n.t('Queued_chats'), closeTestID: 'directory-view-close' });
	return (
		<SafeAreaContainer testID='queue-list-view' style={{ backgroundColor: colors.surfaceRoom }}>
			<FlatList
				data={useAppSelector(getInquiryQueueSelector)}
				renderItem={({ item }) => <QueuedChat inquiry={item} />}
				keyExtractor={({ rid }) => rid}
				getItemLayout={useCallback(
					(_: unknown, index: number) => ({ index, length: height, offset: index * height }),
					[height]
				)}
				initialNumToRender={isTablet ? 20 : 12}
				windowSize={9}
				keyboardShouldPersistTaps='always'
				ListEmptyComponent={<BackgroundContainer text={i18n.t('No_results_found')} />}
				contentContainerStyle={{ flexGrow: 1, paddingBottom: bottom }}
			/>
		</SafeAreaContainer>
	);
}

const QueuedChat = memo(({ inquiry }: { inquiry: Inquiry }) => {
	const look = useRowLook();
	const width = useRowWidth();
	const room = useMemo(() => ({ ...inquiry, t: SubscriptionType.OMNICHANNEL, visitor: inquiry.v }), [inquiry]);
	return <RoomItemContainer item={room} {...look} width={width} swipeEnabled={false} onPress={openChat} />;
});
QueuedChat.displayName = 'QueuedChat';

/** There the agent can read it before they take it. */
function openChat(room: ListedRoom): void {
	logEvent(events.QL_GO_ROOM);
	goRoom({ item: room, isMasterDetail: getIsMasterDetail() }).catch(log);
}
