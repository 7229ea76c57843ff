/*
 * Draws one discussion as a row in a list: who began it, its name and the time, with a line below
 * for the number of messages and the date. Item picks these from the listed message and leaves the
 * frame to ListedThread. DiscussionDetails needs only a count and a date, so it can be used
 * without the row.
 */
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { formatDateThreads } from '@/helpers/dates';
import { dateLib } from '@/i18n/dateLib';
import type { ListedMessage } from '@/services/messages/listedMessages';
import { makeThreadName } from '@/services/messages/threads/makeThreadName';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { ListedThread } from '../ListedThread';

interface ItemProps {
	item: ListedMessage;
	onPress: (item: ListedMessage) => void;
}

export function Item({ item, onPress }: ItemProps) {
	// Either may be missing: without ts the row has no time and no details, and without a username
	// it has no author and no text.
	const { ts, u } = item;
	return (
		<ListedThread
			username={u?.username}
			author={u?.username}
			time={ts ? dateLib(ts).format('LT') : undefined}
			isTimeApart
			text={u?.username && makeThreadName(item)}
			onPress={() => onPress(item)}
			testID={`discussions-view-${item.msg}`}
		>
			{!!ts && <DiscussionDetails dcount={item.dcount} ts={ts} />}
		</ListedThread>
	);
}

/**
 * 999 is still written out, while 1000 becomes +999.
 */
const MOST_SHOWN = 999;

/** How much has been said in the discussion, and when it began. */
export function DiscussionDetails({ dcount, ts }: { dcount?: number | null; ts: Date | string | number }) {
	// A count of zero shows as 0, but a missing one leaves the icon without a number.
	return (
		<View style={styles.line}>
			<Detail icon='discussions' text={(dcount ?? 0) > MOST_SHOWN ? `+${MOST_SHOWN}` : `${dcount ?? ''}`} />
			<Detail icon='clock' text={formatDateThreads(ts)} />
		</View>
	);
}

/**
 * The text stays on one line and may shrink, so a long one is cut off instead of widening the row.
 */
function Detail({ icon, text }: { icon: IconName; text: string }) {
	const { colors } = useTheme();
	return (
		<View style={styles.detail}>
			<CustomIcon name={icon} size={24} color={colors.fontSecondaryInfo} />
			<Text numberOfLines={1} style={[styles.text, { color: colors.fontSecondaryInfo }]}>
				{text}
			</Text>
		</View>
	);
}

const styles = StyleSheet.create({
	line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, marginTop: 6 },
	detail: { flexDirection: 'row', alignItems: 'center', flexShrink: 1 },
	text: { ...sharedStyles.textSemibold, fontSize: 12, marginStart: 4, flexShrink: 1 }
});
