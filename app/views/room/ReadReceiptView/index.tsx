/*
 * Lists the people who have read one message, with the time of each receipt. The message id comes
 * from the route; a hook turns the server's answer into rows, and the paging hook holds them along
 * with the loading state that the list, its footer and the pull to refresh share. The answer
 * counts as a single page that is also the last. Receipts without a username don't become rows.
 */
import { useCallback } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Avatar from '@/containers/Avatar';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import * as List from '@/containers/List';
import { endOfPages } from '@/containers/PageFooter';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { dateLib } from '@/i18n/dateLib';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { usePages } from '@/lib/react/usePages';
import { RefreshControl } from '@/platform/lists/RefreshControl';
import { getReadReceipts } from '@/server/calls/messages';
import { Sdk } from '@/server/service';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Who has read a message, and when. */
export function ReadReceiptView() {
	const { messageId } = useAppRoute<'ReadReceiptsView'>().params;
	// Kept whole as well as taken apart, because the footer gets the complete object with only
	// isLoading replaced.
	const list = useReceipts(messageId);
	const { items, isLoading, isComplete, pages } = list;
	// Splits one loading flag between two indicators. While 0 rows are there, a load leaves this
	// false and the footer is told of it; with 5 rows it is true, the pull to refresh spins and
	// the footer is told that nothing loads.
	const isRefreshing = isLoading && items.length > 0;
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	useSheetHeader({ title: i18n.t('Read_Receipt'), closeTestID: 'read-receipt-view-close' });

	return (
		<SafeAreaContainer testID='read-receipt-view'>
			<FlatList
				data={items}
				keyExtractor={({ _id }) => _id}
				renderItem={({ item }) => <Reader receipt={item} />}
				ItemSeparatorComponent={List.Separator}
				ListEmptyComponent={
					isComplete ? (
						<Text style={[styles.nobody, { color: colors.fontHint }]}>{i18n.t('No_Read_Receipts')}</Text>
					) : null
				}
				refreshControl={
					<RefreshControl refreshing={isRefreshing} onRefresh={pages.reload} tintColor={colors.fontSecondaryInfo} />
				}
				style={{ backgroundColor: items.length ? colors.surfaceRoom : colors.surfaceTint }}
				contentContainerStyle={{ paddingBottom: bottom }}
				{...endOfPages({ ...list, isLoading: isLoading && !isRefreshing })}
			/>
		</SafeAreaContainer>
	);
}

/** The workspace gives all of them at once. */
function useReceipts(messageId: string) {
	// Stays the same function until messageId changes, so that a mere redraw doesn't hand the
	// paging hook a new loader.
	const load = useCallback(async () => {
		// A successful answer that leaves the field out counts as an empty list.
		const { success, receipts = [] } = await getReadReceipts(messageId, Sdk);
		// Thrown, so that a refusal can't pass for an empty page, which would tell the user that
		// nobody has read the message.
		if (!success) throw new Error('The receipts did not come');
		// Filters and maps in one pass: an empty array drops the receipt, an array of one keeps
		// it.
		const items = receipts.flatMap(({ user, ts }) => {
			const username = user?.username;
			// The username doubles as the list's key, so it has to be unique among the receipts.
			// One from a user 'ann' gets the _id 'ann'; one without a user gives [] and vanishes.
			return username ? [{ _id: username, username, name: user.name, ts }] : [];
		});
		return { items, isLast: true };
	}, [messageId]);
	return usePages(load, 1);
}

/**
 * Derived from what the loader returns, so a field added there reaches the row's type by itself.
 */
type Receipt = ReturnType<typeof useReceipts>['items'][number];

/**
 * An empty or absent name falls back to the username. The row is one element for screen readers,
 * with the avatar left out of it.
 */
function Reader({ receipt: { username, name, ts } }: { receipt: Receipt }) {
	const { colors } = useTheme();
	const format = useSetting('Message_TimeAndDateFormat');
	return (
		<View accessible style={[styles.reader, { backgroundColor: colors.surfaceRoom }]}>
			<Avatar text={username} size={40} accessible={false} />
			<View style={styles.texts}>
				<View style={styles.line}>
					<Text numberOfLines={1} style={[styles.name, { color: colors.fontTitlesLabels }]}>
						{name || username}
					</Text>
					<Text style={[styles.time, { color: colors.fontSecondaryInfo }]}>{dateLib(ts).format(format)}</Text>
				</View>
				<Text numberOfLines={1} style={[styles.username, { color: colors.fontSecondaryInfo }]}>
					@{username}
				</Text>
			</View>
		</View>
	);
}

/**
 * In the upper line the name may shrink and the time may not, so a long name is cut off before the
 * time is.
 */
const styles = StyleSheet.create({
	reader: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
	texts: { flex: 1, gap: 2 },
	line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
	name: { ...sharedStyles.textRegular, flexShrink: 1, fontSize: 17 },
	time: { ...sharedStyles.textRegular, flexShrink: 0, fontSize: 12 },
	username: { ...sharedStyles.textMedium, fontSize: 14 },
	nobody: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16, padding: 16 }
});
