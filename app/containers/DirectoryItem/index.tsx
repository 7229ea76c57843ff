/*
 * Draws one row of a directory: picture, title with a room icon, and optionally a description and
 * a label. The exported component wraps the row in `SafePart`, which also gets the title, and the
 * row itself reads theme and layout. The user's text scale decides both the row's least height and
 * where the label stands.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import Avatar from '@/containers/Avatar';
import { MarkdownPreview } from '@/containers/markdown';
import { RoomTypeIcon } from '@/containers/RoomTypeIcon';
import { SafePart } from '@/containers/SafePart';
import { Touch } from '@/containers/Touch';
import { joinTexts } from '@/i18n/joinTexts';
import { roundToPixel } from '@/platform/window/windowMetrics';
import { SubscriptionType } from '@/store/enums';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** At the usual text size. */
export const ROW_HEIGHT = 54;

interface DirectoryItemProps {
	title?: string;
	description?: string;
	/** The name whose picture it shows. */
	avatar?: string;
	/** Such as how many members a room has. */
	rightLabel?: string;
	/**
	 * Decides whether a room icon is drawn, which direct conversations go without, and is also
	 * handed to the avatar.
	 */
	type: string;
	rid?: string;
	teamMain?: boolean;
	onPress: () => void;
	/**
	 * Applied after the row's own styles, so it can override them, the minimum height included.
	 */
	style?: StyleProp<ViewStyle>;
	testID?: string;
}

/** A person, a room or a team in a list of all there are. */
export const DirectoryItem = (props: DirectoryItemProps) => (
	<SafePart shown={props.title} style={styles.broken}>
		<Row {...props} />
	</SafePart>
);

function Row(props: DirectoryItemProps) {
	const { title, description, avatar, rightLabel, type, rid, teamMain, onPress, style, testID } = props;
	const { colors } = useTheme();
	// The scale raises the row's least height: at 1.5 it is 54 times 1.5, or 81, rounded to the
	// pixel. As a minimum it still lets taller content grow the row.
	const { fontScale, isLargeFontScale } = useResponsiveLayout();
	const secondary = { color: colors.fontSecondaryInfo };
	// Built once and placed in one of two spots: under the texts at a large text scale, where it
	// would take width from the title, otherwise at the end of the row. `!!` turns an empty label
	// into `false`, since React Native wants any string inside a `Text`.
	const label = !!rightLabel && <Text style={[styles.secondary, secondary]}>{rightLabel}</Text>;
	// The spoken label is made of title and right label, so the description is not part of it. The
	// avatar is kept from being a stop of its own.
	return (
		<Touch
			testID={testID}
			onPress={onPress}
			accessibilityLabel={joinTexts('words', title, rightLabel)}
			style={{ backgroundColor: colors.surfaceRoom }}
		>
			<View style={[styles.row, { minHeight: roundToPixel(ROW_HEIGHT * fontScale) }, style]}>
				<Avatar text={avatar} size={30} type={type} rid={rid} accessible={false} />
				<View style={styles.texts}>
					<View style={styles.titleLine}>
						{type !== SubscriptionType.DIRECT && <RoomTypeIcon type={type} teamMain={teamMain} />}
						<Text numberOfLines={1} style={[styles.title, { color: colors.fontTitlesLabels }]}>
							{title}
						</Text>
					</View>
					{!!description && <MarkdownPreview msg={description} style={[styles.secondary, secondary]} />}
					{isLargeFontScale && label}
				</View>
				{!isLargeFontScale && label}
			</View>
		</Touch>
	);
}

/**
 * `texts` takes the free width, which puts the label at the end, and `flexShrink` lets a long
 * title give way to the icon beside it.
 */
const styles = StyleSheet.create({
	broken: { padding: 16 },
	row: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingHorizontal: 16, paddingVertical: 4 },
	texts: { flex: 1, justifyContent: 'center' },
	titleLine: { flexDirection: 'row', alignItems: 'center' },
	title: { ...sharedStyles.textMedium, flexShrink: 1, fontSize: 17 },
	secondary: { ...sharedStyles.textRegular, fontSize: 14 }
});
