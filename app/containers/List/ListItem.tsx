/*
 * Lays out a list row: something at the left, a title with a subtitle, something at the right.
 * `ListItem` decides whether the row can be pressed and wraps the same `Content` in either a plain
 * view or a `Touch`. Both get one label for screen readers, which `composeLabel` builds from the
 * texts unless the caller brings its own. Colours come from the theme, and the height follows the
 * font scale.
 */
import { memo, type ReactNode } from 'react';
import {
	type AccessibilityRole,
	type ColorValue,
	type StyleProp,
	StyleSheet,
	Text,
	type TextStyle,
	View,
	type ViewStyle
} from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { showToast } from '@/lib/signals/toast';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { roundToPixel } from '@/platform/window/windowMetrics';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { ListIcon } from './ListIcon';
import { BASE_HEIGHT, ICON_SIZE, PADDING_HORIZONTAL } from './sizes';
import type { NoTitle, TranslatedSubtitle, TranslatedTitle } from './translated';

type Title = string | (() => ReactNode);

/**
 * Title and subtitle each carry their own translate flag. A row may lack a title, and a title may
 * be a function that draws it, in which case it is neither translated nor read aloud.
 */
export type ListItemTexts = (TranslatedTitle<() => ReactNode> | NoTitle) & TranslatedSubtitle;

export type ListItemProps = ListItemTexts & ListItemOptions;

export interface ListItemOptions {
	/** Of the title. */
	color?: ColorValue;
	styleTitle?: StyleProp<TextStyle>;
	numberOfLines?: number;
	/** One line, unless it says more. */
	subtitleNumberOfLines?: number;
	subtitleTestID?: string;
	left?: () => ReactNode;
	right?: () => ReactNode;
	rightContainerStyle?: StyleProp<ViewStyle>;
	/** Shows that the row leads on to something. */
	showActionIndicator?: boolean;
	/** Marks the title as needing attention. */
	alert?: boolean;
	disabled?: boolean;
	/** What a press on the disabled row explains. */
	disabledReason?: string;
	/** Gets the title as it was given, untranslated. */
	onPress?: (title?: Title) => void;
	backgroundColor?: string;
	underlayColor?: string;
	/** Of the pressable area. */
	style?: StyleProp<ViewStyle>;
	/** At the usual text size. */
	heightContainer?: number;
	accessibilityLabel?: string;
	/**
	 * A string is read as it is, so it has to come translated. A boolean is turned into a
	 * translated word for on or off.
	 */
	additionalAccessibilityLabel?: string | boolean;
	/** A boolean additional label reads "Checked" or "Unchecked" instead of "Enabled" or "Disabled". */
	additionalAccessibilityLabelCheck?: boolean;
	accessibilityRole?: AccessibilityRole;
	/** For the roles that are on or off: switches, checkboxes, radio buttons. */
	checked?: boolean;
	testID?: string;
}

/**
 * Memoised by shallow comparison, so a caller that passes a new `left`, `right` or `onPress`
 * function on each render makes the row render again.
 */
export const ListItem = memo((props: ListItemProps) => {
	const { title, disabled, disabledReason, onPress, underlayColor, style, accessibilityRole } = props;
	const { colors } = useTheme();
	const backgroundColor = props.backgroundColor ?? colors.surfaceRoom;
	// A label from the caller replaces the composed one entirely, so the subtitle and the
	// additional label are then not added.
	const accessibilityLabel = props.accessibilityLabel ?? composeLabel(props);

	// Without `onPress` the row is a single accessible element with no default role. `style` isn't
	// applied here, since there is no pressable area.
	if (!onPress)
		return (
			<View
				accessible
				accessibilityLabel={accessibilityLabel}
				accessibilityRole={accessibilityRole}
				style={{ backgroundColor }}
			>
				<Content {...props} />
			</View>
		);

	// A disabled row never calls `onPress`. It either explains itself with a toast or, without a
	// reason, does nothing.
	const press = () => {
		if (!disabled) onPress(title);
		else if (disabledReason) showToast(disabledReason);
	};
	// A disabled row with a reason stays enabled for touches, or the press that should show the
	// toast would not arrive. `Content` still gets `disabled` and fades the row.
	return (
		<Touch
			onPress={press}
			enabled={!disabled || !!disabledReason}
			underlayColor={underlayColor}
			accessibilityLabel={accessibilityLabel}
			accessibilityRole={accessibilityRole ?? 'button'}
			aria-checked={props.checked}
			style={[{ backgroundColor }, style]}
		>
			<Content {...props} />
		</Touch>
	);
});
ListItem.displayName = 'List.Item';

/**
 * Draws the inside of the row, the same for both wrappers. The block of texts is left out if there
 * is neither title nor subtitle, and the right side if there is neither `right` nor the indicator.
 */
function Content({
	title,
	subtitle,
	translateTitle = true,
	translateSubtitle = true,
	color,
	styleTitle,
	numberOfLines,
	subtitleNumberOfLines = 1,
	subtitleTestID,
	left,
	right,
	rightContainerStyle,
	showActionIndicator = false,
	alert = false,
	disabled = false,
	heightContainer,
	testID
}: ListItemProps) {
	const { colors } = useTheme();
	const { fontScale } = useResponsiveLayout();
	// A height of 0 or none falls back to the base height. At a font scale of 1.5, the base of 46
	// becomes 69 before rounding. It is a minimum, so longer texts can still stretch the row.
	const minHeight = roundToPixel((heightContainer || BASE_HEIGHT) * fontScale);

	return (
		<View testID={testID} style={[styles.content, { minHeight }, disabled && styles.disabled]}>
			{left && <View style={styles.left}>{left()}</View>}
			{(!!title || !!subtitle) && (
				<View style={styles.texts}>
					<View style={styles.titleLine}>
						{typeof title === 'function' ? (
							title()
						) : (
							<Text
								numberOfLines={numberOfLines}
								style={[styles.title, styleTitle, { color: color ?? colors.fontDefault }]}
							>
								{/* Some texts were made for the middle of a sentence. */}
								{translateTitle && title ? i18n.t(title, { defaultValue: title }).trim() : title}
							</Text>
						)}
						{alert && <CustomIcon name='info' size={ICON_SIZE} color={colors.fontDanger} style={styles.alert} />}
					</View>
					{!!subtitle && (
						<Text
							testID={subtitleTestID}
							numberOfLines={subtitleNumberOfLines}
							style={[styles.subtitle, { color: colors.fontSecondaryInfo }]}
						>
							{translateSubtitle ? i18n.t(subtitle, { defaultValue: subtitle }) : subtitle}
						</Text>
					)}
				</View>
			)}
			{(right || showActionIndicator) && (
				<View style={[styles.right, rightContainerStyle]}>
					{right?.()}
					{showActionIndicator && <ListIcon name='chevron-right' style={isLayoutRTL() && styles.mirrored} />}
				</View>
			)}
		</View>
	);
}

/**
 * Builds the spoken text in the order title, subtitle, additional label. The translate flags need
 * the same defaults as in `Content`, or the label would differ from what is on the screen. For
 * example, the title `Clear_input` with the subtitle `Search` reads "Clear input Search".
 */
function composeLabel({
	title,
	subtitle,
	translateTitle = true,
	translateSubtitle = true,
	additionalAccessibilityLabel: additional,
	additionalAccessibilityLabelCheck = false
}: ListItemProps): string {
	// An empty text skips the lookup and is returned unchanged.
	const shown = (text: string, isKey: boolean) => (isKey && text ? i18n.t(text, { defaultValue: text }) : text);
	// The word for true comes first in both pairs, which the choice between `on` and `off` below
	// relies on.
	const [on, off] = additionalAccessibilityLabelCheck
		? (['Checked', 'Unchecked'] as const)
		: (['Enabled', 'Disabled'] as const);
	// Parts that don't apply arrive as false or undefined and leave nothing in the label: a drawn
	// title with the subtitle `Search` reads just "Search".
	return joinTexts(
		'words',
		typeof title === 'string' && shown(title, translateTitle),
		subtitle && shown(subtitle, translateSubtitle),
		typeof additional === 'boolean' ? i18n.t(additional ? on : off) : additional
	);
}

const styles = StyleSheet.create({
	content: {
		flexDirection: 'row',
		alignItems: 'center',
		paddingHorizontal: PADDING_HORIZONTAL,
		// Room for titles of many lines, which make the row higher.
		paddingVertical: 2
	},
	disabled: { opacity: 0.3 },
	left: { paddingEnd: PADDING_HORIZONTAL },
	texts: { flex: 1, justifyContent: 'center' },
	titleLine: { flexDirection: 'row', alignItems: 'center' },
	// By itself a text is never narrower than its longest word.
	title: { ...sharedStyles.textMedium, fontSize: 16, flexShrink: 1, minWidth: 0 },
	alert: { marginStart: 4 },
	subtitle: { ...sharedStyles.textRegular, fontSize: 14 },
	right: { flexDirection: 'row', alignItems: 'center', paddingStart: PADDING_HORIZONTAL },
	mirrored: { transform: [{ rotate: '180deg' }] }
});
