/*
 * Draws one button of a login service, with an optional icon at its start and the text in the
 * middle. The caller supplies the texts, the ground colour and the action.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import { CustomIcon, hasIcon } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import type { LoginService } from '@/store/types';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { BORDER_RADIUS, BUTTON_HEIGHT, BUTTON_MARGIN } from './sizes';

interface ButtonServiceProps {
	authType: LoginService['authType'];
	icon: string;
	backgroundColor: string;
	buttonText: ReactNode;
	/**
	 * Separate from `buttonText`, which may be any node and so can't serve as a label.
	 */
	accessibilityLabel: string;
	onPress: () => void;
}

export function ButtonService({
	authType,
	icon,
	backgroundColor,
	buttonText,
	accessibilityLabel,
	onPress
}: ButtonServiceProps) {
	const { colors } = useTheme();
	// Other kinds of login get no icon, even if one exists under the given name. For these two
	// kinds, a name that isn't in the icon set simply leaves the text alone.
	const isKnownProvider = authType === 'oauth' || authType === 'apple';
	return (
		<Touch
			style={[styles.button, { backgroundColor }]}
			underlayColor={colors.fontWhite}
			activeOpacity={0.5}
			accessibilityLabel={accessibilityLabel}
			onPress={onPress}
		>
			{isKnownProvider && hasIcon(icon) && <CustomIcon name={icon} size={24} style={styles.icon} />}
			<Text style={[styles.text, { color: colors.fontTitlesLabels }]}>{buttonText}</Text>
		</Touch>
	);
}

/**
 * The icon is positioned absolutely, so it takes no room in the row and can't push the text aside.
 * It covers 15 to 39 from the start edge, and the text begins at 47 at the earliest (15 padding
 * and 32 margin), which keeps them 8 apart.
 */
const styles = StyleSheet.create({
	button: {
		flexDirection: 'row',
		alignItems: 'center',
		justifyContent: 'center',
		minHeight: BUTTON_HEIGHT,
		marginBottom: BUTTON_MARGIN,
		paddingVertical: 4,
		paddingHorizontal: 15,
		borderRadius: BORDER_RADIUS
	},
	icon: { position: 'absolute', start: 15 },
	/** A long name stops short of the icon, and stays in the middle. */
	text: {
		...sharedStyles.textRegular,
		...sharedStyles.textAlignCenter,
		...sharedStyles.textThatWraps,
		fontSize: 16,
		marginHorizontal: 32
	}
});
