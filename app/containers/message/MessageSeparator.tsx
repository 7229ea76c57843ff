/*
 * Draws the line that parts messages by day or marks where unread ones begin. The timestamp
 * becomes a localized date, and the unread flag picks the colours and the order: label, line, then
 * day. Without the flag the day stands between two lines, and with neither a day nor the flag
 * nothing is drawn.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import i18n from '@/i18n';
import { dateLib } from '@/i18n/dateLib';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export interface MessageSeparatorProps {
	/** The day that starts here. */
	ts?: Date | string | number | null;
	/** Here starts what the user has not seen yet. */
	unread?: boolean;
}

/** Stands between a message and the older one before it. */
export const MessageSeparator = memo(({ ts, unread }: MessageSeparatorProps) => {
	const { colors } = useTheme();
	// A ts of null or 0 is falsy and gives no day, so such a separator appears only when it is
	// unread.
	const date = ts ? dateLib(ts).format('LL') : null;
	if (!date && !unread) return null;

	const color = unread ? colors.fontDanger : colors.fontSecondaryInfo;
	const backgroundColor = unread ? colors.buttonBackgroundDangerDefault : colors.strokeLight;
	// One element used twice around a plain day; flex: 1 gives both lines equal width, which keeps
	// the day centred.
	const line = <View style={[styles.line, { backgroundColor }]} />;
	const day = date && <Text style={[styles.text, { color }]}>{date}</Text>;
	return (
		<View style={styles.container}>
			{unread ? (
				<>
					<Text style={[styles.text, { color }]}>{i18n.t('unread_messages')}</Text>
					{line}
					{day}
				</>
			) : (
				<>
					{line}
					{day}
					{line}
				</>
			)}
		</View>
	);
});
MessageSeparator.displayName = 'MessageSeparator';

const styles = StyleSheet.create({
	container: { flexDirection: 'row', alignItems: 'center', margin: 12, gap: 14 },
	line: { flex: 1, height: 1 },
	text: { ...sharedStyles.textMedium, fontSize: 14 }
});
