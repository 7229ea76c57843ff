/*
 * Shows the rules for a new password as a list of tips. On each render `meetsPolicy` judges each
 * rule against the current password, and the outcome picks an icon type. `Tip` takes only that
 * type and a text, so it knows nothing of policies, and `lookOf` turns the type into icon, colour
 * and spoken prefix.
 */
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import type { ThemeColors } from '@/theme/colors';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { meetsPolicy, type PasswordPolicy } from './useVerifyPassword';

export { type PasswordPolicy, useVerifyPassword } from './useVerifyPassword';

interface PasswordPoliciesProps {
	policies: readonly PasswordPolicy[];
	/** Until the user has typed something, no rule counts as broken. */
	isDirty: boolean;
	/**
	 * Has no effect on the tips until `isDirty` is true.
	 */
	password: string;
}

/** What a new password must have, each rule marked as met or not while the user types. */
export function PasswordPolicies({ policies, isDirty, password }: PasswordPoliciesProps) {
	const { colors } = useTheme();
	const heading = i18n.t('Your_Password_Must_Have');
	return (
		<View style={styles.list}>
			<Text accessible accessibilityLabel={heading} style={[styles.heading, { color: colors.fontDefault }]}>
				{heading}
			</Text>
			{policies.map(policy => (
				<Tip
					key={policy.name}
					iconType={isDirty ? (meetsPolicy(policy, password) ? 'success' : 'error') : 'info'}
					description={policy.label}
				/>
			))}
		</View>
	);
}

interface TipProps {
	iconType: 'success' | 'error' | 'info';
	description: string;
}

/**
 * For a screen reader the row is one element. Its label puts the verdict into words, which icon
 * and colour alone would not tell, and the visible text is hidden so that it isn't read twice.
 */
export function Tip({ iconType, description }: TipProps) {
	const { colors } = useTheme();
	const { icon, color, prefix } = lookOf(iconType, colors);
	return (
		<View accessible accessibilityLabel={joinTexts('details', prefix, description)} role='group' style={styles.tip}>
			<CustomIcon name={icon} size={16} color={color} />
			<Text aria-hidden style={[styles.description, { color }]}>
				{description}
			</Text>
		</View>
	);
}

/**
 * Keeps the three signs of a verdict together, so that icon, colour and prefix can't disagree. `as
 * const` keeps the icon names literal instead of widening them to `string`.
 */
function lookOf(iconType: TipProps['iconType'], colors: ThemeColors) {
	switch (iconType) {
		case 'success':
			return {
				icon: 'success-circle',
				color: colors.statusFontSuccess,
				prefix: i18n.t('Password_Tip_Success')
			} as const;
		case 'error':
			return {
				icon: 'error-circle',
				color: colors.statusFontDanger,
				prefix: i18n.t('Password_Tip_Error')
			} as const;
		// Nothing has been judged yet, so the prefix is empty and the label is left with the
		// description.
		default:
			return { icon: 'info', color: colors.fontDefault, prefix: '' } as const;
	}
}

const styles = StyleSheet.create({
	list: { gap: 8 },
	heading: { ...sharedStyles.textMedium, fontSize: 14, lineHeight: 20 },
	tip: { flexDirection: 'row', alignItems: 'center', gap: 4 },
	description: { ...sharedStyles.textRegular, fontSize: 12, lineHeight: 16, flexShrink: 1 }
});
