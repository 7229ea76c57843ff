import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Avatar from '@/containers/Avatar';
import { MarkdownPreview } from '@/containers/markdown';
import { Touch } from '@/containers/Touch';
import { rowButtonRole } from '@/platform/rowAccessibility';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface ListedThreadProps {
	username?: string;
	/** The name under which the author shows. */
	author?: string;
	/** Stands after the author. */
	time?: string;
	/** The time stands at the far end of the line. */
	isTimeApart?: boolean;
	text?: string | null;
	/** Of a dot behind the text. */
	badgeColor?: string;
	onPress: () => void;
	testID: string;
	/** The line below the text. */
	children?: ReactNode;
}

/** A row for what people talk about apart from the room: who began it, when, and with which words. */
export function ListedThread({
	username,
	author,
	time,
	isTimeApart = false,
	text,
	badgeColor,
	onPress,
	testID,
	children
}: ListedThreadProps) {
	const { colors } = useTheme();
	return (
		<Touch
			accessibilityRole={rowButtonRole}
			onPress={onPress}
			testID={testID}
			style={[styles.row, { backgroundColor: colors.surfaceRoom }]}
		>
			<Avatar text={username} size={36} borderRadius={4} style={styles.avatar} accessible={false} />
			<View style={styles.column}>
				<View style={styles.title}>
					<Text
						numberOfLines={1}
						style={[styles.author, isTimeApart && styles.wide, { color: colors.fontTitlesLabels }]}
					>
						{author}
					</Text>
					{!!time && (
						<Text numberOfLines={1} style={[styles.time, { color: colors.fontSecondaryInfo }]}>
							{time}
						</Text>
					)}
				</View>
				<View style={styles.text}>
					<MarkdownPreview msg={text} numberOfLines={2} style={styles.preview} />
					{!!badgeColor && <View style={[styles.dot, { backgroundColor: badgeColor }]} />}
				</View>
				{children}
			</View>
		</Touch>
	);
}

const styles = StyleSheet.create({
	row: { flexDirection: 'row', padding: 16 },
	avatar: { marginEnd: 12 },
	column: { flex: 1, gap: 2 },
	title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
	author: { ...sharedStyles.textMedium, fontSize: 16, flexShrink: 1 },
	wide: { flexGrow: 1 },
	time: { ...sharedStyles.textRegular, fontSize: 14, flexShrink: 0 },
	text: { flexDirection: 'row', alignItems: 'center', gap: 8 },
	// Else a long word pushes the dot out of the row.
	preview: { flex: 1, minWidth: 0 },
	dot: { width: 8, height: 8, borderRadius: 4 }
});
