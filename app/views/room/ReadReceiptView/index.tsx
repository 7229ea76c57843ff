import { useCallback, useEffect, useRef, useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Avatar from '@/containers/Avatar';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { dateLib } from '@/i18n/dateLib';
import log from '@/lib/log';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { RefreshControl } from '@/platform/lists/RefreshControl';
import { getReadReceipts, type ReadReceipt } from '@/server/messages';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Who has read a message, and when. */
export function ReadReceiptView() {
	const { messageId } = useAppRoute<'ReadReceiptsView'>().params;
	const { receipts, loading, load } = useReceipts(messageId);
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	useSheetHeader({ title: i18n.t('Read_Receipt'), closeTestID: 'read-receipt-view-close' });

	return (
		<SafeAreaContainer testID='read-receipt-view'>
			<FlatList
				data={receipts}
				keyExtractor={({ _id }) => _id}
				renderItem={({ item }) => <Reader receipt={item} />}
				ItemSeparatorComponent={List.Separator}
				ListEmptyComponent={
					loading ? null : <Text style={[styles.nobody, { color: colors.fontHint }]}>{i18n.t('No_Read_Receipts')}</Text>
				}
				refreshControl={<RefreshControl refreshing={loading} onRefresh={load} tintColor={colors.fontSecondaryInfo} />}
				style={{ backgroundColor: receipts.length ? colors.surfaceRoom : colors.surfaceTint }}
				contentContainerStyle={{ paddingBottom: bottom }}
			/>
		</SafeAreaContainer>
	);
}

function useReceipts(messageId: string) {
	const [receipts, setReceipts] = useState<readonly ReadReceipt[]>([]);
	const [loading, setLoading] = useState(true);
	const isLoading = useRef(false);

	const load = useCallback(async () => {
		if (isLoading.current) return;
		isLoading.current = true;
		setLoading(true);
		try {
			const reply = await getReadReceipts(messageId);
			if (reply.success) setReceipts((reply.receipts ?? []).filter(({ user }) => user.username));
		} catch (error) {
			log(error);
		} finally {
			isLoading.current = false;
			setLoading(false);
		}
	}, [messageId]);

	useEffect(() => void load(), [load]);
	return { receipts, loading, load };
}

function Reader({ receipt: { user, ts } }: { receipt: ReadReceipt }) {
	const { colors } = useTheme();
	const format = useSetting('Message_TimeAndDateFormat');
	const username = user.username ?? '';
	return (
		<View accessible style={[styles.reader, { backgroundColor: colors.surfaceRoom }]}>
			<Avatar text={username} size={40} accessible={false} />
			<View style={styles.texts}>
				<View style={styles.line}>
					<Text numberOfLines={1} style={[styles.name, { color: colors.fontTitlesLabels }]}>
						{user.name || username}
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

const styles = StyleSheet.create({
	reader: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
	texts: { flex: 1, gap: 2 },
	line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
	name: { ...sharedStyles.textRegular, flexShrink: 1, fontSize: 17 },
	time: { ...sharedStyles.textRegular, flexShrink: 0, fontSize: 12 },
	username: { ...sharedStyles.textMedium, fontSize: 14 },
	nobody: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16, padding: 16 }
});
