/*
 * Lists the inquiries waiting in the store and opens the chat of the one that the agent meant to
 * press. The list can shift between a touch and the press that follows, so a shared hook is told
 * of the touches and the scrolling, and each row asks it which inquiry was meant. The row then
 * turns that inquiry into a room and goes there.
 */
import { memo, useCallback, useMemo } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BackgroundContainer } from '@/containers/BackgroundContainer';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import { RoomItemContainer } from '@/containers/RoomItem';
import { useGetItemLayout } from '@/containers/RoomItem/useRowHeight';
import { useRowLook } from '@/containers/RoomItem/useRowLook';
import { useRowWidth } from '@/containers/RoomItem/useRowWidth';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { isTablet } from '@/platform/device';
import { goRoom } from '@/services/rooms/goRoom';
import { SubscriptionType } from '@/store/enums';
import { getInquiryQueueSelector } from '@/store/selectors';
import type { Inquiry } from '@/store/types';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { useStoodThere } from '@/views/rooms/RoomsListView/useStoodThere';

/** The customers' chats that wait for an agent. */
export function QueueListView() {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	// The same list feeds the rows and the hook below, so both speak of the same order.
	const queue = useAppSelector(getInquiryQueueSelector);
	// Colleagues take chats, and those below move up.
	const { notePress, onScroll, meant } = useStoodThere(queue);
	useSheetHeader({ title: i18n.t('Queued_chats'), closeTestID: 'directory-view-close' });
	return (
		<SafeAreaContainer testID='queue-list-view' style={{ backgroundColor: colors.surfaceRoom }}>
			<View style={styles.list} onStartShouldSetResponderCapture={notePress}>
				<FlatList
					data={queue}
					renderItem={({ item }) => <QueuedChat inquiry={item} meant={meant} />}
					onScroll={onScroll}
					keyExtractor={({ rid }) => rid}
					getItemLayout={useGetItemLayout()}
					initialNumToRender={isTablet ? 20 : 12}
					windowSize={9}
					keyboardShouldPersistTaps='always'
					ListEmptyComponent={<BackgroundContainer text={i18n.t('No_results_found')} />}
					contentContainerStyle={{ flexGrow: 1, paddingBottom: bottom }}
				/>
			</View>
		</SafeAreaContainer>
	);
}

interface QueuedChatProps {
	inquiry: Inquiry;
	/** Of the pressed one: the one to open. */
	meant(inquiry: Inquiry): Inquiry | undefined;
}

/**
 * Memoised, so a change in the queue redraws just the rows whose inquiry or `meant` is another
 * one.
 */
const QueuedChat = memo(({ inquiry, meant }: QueuedChatProps) => {
	const look = useRowLook();
	const width = useRowWidth();
	// Kept while the inquiry stays the same, so that the row's container isn't given a new object
	// at each render.
	const room = useMemo(() => toRoom(inquiry), [inquiry]);
	// `meant` is asked at the press and not at the render, as its answer depends on what stood
	// there when the finger came down.
	const open = useCallback(() => openChat(meant(inquiry)), [inquiry, meant]);
	return <RoomItemContainer item={room} {...look} width={width} swipeEnabled={false} onPress={open} />;
});
QueuedChat.displayName = 'QueuedChat';

/**
 * The type is set after the spread and so wins over one in the inquiry. The customer is found
 * under `v` there, while the room also carries them as `visitor`.
 */
const toRoom = (inquiry: Inquiry) => ({ ...inquiry, t: SubscriptionType.OMNICHANNEL, visitor: inquiry.v });

/** There the agent can read it before they take it. */
function openChat(inquiry: Inquiry | undefined): void {
	// Without an inquiry that was meant, the press does nothing: no event is logged and no room
	// opened.
	if (!inquiry) return;
	logEvent(events.QL_GO_ROOM);
	goRoom({ item: toRoom(inquiry) }).catch(log);
}

/**
 * Gives the view around the list the height that is left, within which the list can scroll.
 */
const styles = StyleSheet.create({ list: { flex: 1 } });
