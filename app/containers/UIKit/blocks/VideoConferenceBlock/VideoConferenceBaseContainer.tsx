/*
 * Draws the frame that the states of a conference share: an icon tile and a label above a tinted
 * strip for the children. VideoConferenceBaseContainer looks up icon, label and colours by variant
 * and hands finished nodes to ConferenceFrame. The frame knows nothing of variants, so a
 * placeholder can fill it with shapes of its own.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import type { ThemeColors } from '@/theme/colors';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/**
 * Both colours are names of theme colours, looked up while rendering, so that they follow the
 * theme.
 */
interface Variant {
	readonly icon: IconName;
	/**
	 * A key for i18n.t, not the text that is shown.
	 */
	readonly label: string;
	readonly color: keyof ThemeColors;
	readonly tile: keyof ThemeColors;
}

/**
 * The keys stay literal and give the variant prop its type, while each entry is still checked
 * against Variant. An entry added here is at once a permitted variant.
 */
const variants = {
	ended: { icon: 'phone-off', label: 'Call_ended', color: 'fontSecondaryInfo', tile: 'surfaceNeutral' },
	ending: { icon: 'phone-off', label: 'Call_ending', color: 'fontSecondaryInfo', tile: 'surfaceNeutral' },
	/** It rings, on both sides. */
	incoming: { icon: 'phone-in', label: 'Calling', color: 'fontInfo', tile: 'buttonBackgroundPrimaryDisabled' },
	/** People are in it. */
	outgoing: {
		icon: 'phone',
		label: 'Call_ongoing',
		color: 'buttonBackgroundSuccessDefault',
		tile: 'buttonBackgroundSuccessDisabled'
	},
	issue: { icon: 'phone-issue', label: 'Call_issue', color: 'statusFontWarning', tile: 'statusBackgroundWarning' }
} as const satisfies Record<string, Variant>;

interface VideoConferenceBaseContainerProps {
	variant: keyof typeof variants;
	/** What can be done, or what else there is to say. */
	children?: ReactNode;
}

/** How a conference stands, in the message that it began with. */
export function VideoConferenceBaseContainer({ variant, children }: VideoConferenceBaseContainerProps) {
	const { colors } = useTheme();
	const { icon, label, color, tile } = variants[variant];
	return (
		<ConferenceFrame
			tile={
				<View style={[styles.tile, { backgroundColor: colors[tile] }]}>
					<CustomIcon name={icon} size={24} color={colors[color]} />
				</View>
			}
			label={
				<Text numberOfLines={1} style={[styles.label, { color: colors.fontDefault }]}>
					{i18n.t(label)}
				</Text>
			}
		>
			{children}
		</ConferenceFrame>
	);
}

interface ConferenceFrameProps {
	tile: ReactNode;
	label: ReactNode;
	children?: ReactNode;
}

/**
 * The strip is drawn even without children, as with 'ending', so the message does not lose height
 * when there is nothing to do or say.
 */
export function ConferenceFrame({ tile, label, children }: ConferenceFrameProps) {
	const { colors } = useTheme();
	return (
		<View style={[styles.frame, { borderColor: colors.strokeExtraLight, backgroundColor: colors.surfaceLight }]}>
			<View style={styles.info}>
				{tile}
				{label}
			</View>
			<View style={[styles.strip, { backgroundColor: colors.surfaceTint }]}>{children}</View>
		</View>
	);
}

/**
 * With the strip at its least height of 48 and a border of 1 above and below, the info row gets
 * 108 - 2 - 48 = 58.
 */
const styles = StyleSheet.create({
	// Higher only where letters are so large that they need it.
	frame: { minHeight: 108, marginVertical: 8, borderWidth: 1, borderRadius: 4, overflow: 'hidden' },
	info: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12, paddingVertical: 8 },
	tile: { minWidth: 28, minHeight: 28, alignItems: 'center', justifyContent: 'center', borderRadius: 4 },
	label: { ...sharedStyles.textBold, flexShrink: 1, fontSize: 14 },
	strip: {
		minHeight: 48,
		flexDirection: 'row',
		flexWrap: 'wrap',
		alignContent: 'center',
		alignItems: 'center',
		gap: 8,
		paddingHorizontal: 12,
		paddingVertical: 8
	}
});
