/*
 * Draws a short text and a button on a card, with two strips above it that look like the upper
 * edges of cards lying behind. It keeps no state: the caller decides what a press does, when the
 * button spins and how the whole block is placed.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Button } from '@/containers/Button';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface OpenWorkspaceInvitationProps {
	onPress: () => void;
	loading: boolean;
	style?: StyleProp<ViewStyle>;
}

/** Invites to the community's workspace, on a card that lies on two more. */
export function OpenWorkspaceInvitation({ onPress, loading, style }: OpenWorkspaceInvitationProps) {
	const { colors } = useTheme();
	// The strips come first because they are stacked from top to bottom in the normal flow, not
	// laid over one another.
	return (
		<View style={style}>
			<View style={[styles.edge, styles.last, { backgroundColor: colors.surfaceSelected }]} />
			<View style={[styles.edge, styles.middle, { backgroundColor: colors.surfaceHover }]} />
			<View style={[styles.card, { backgroundColor: colors.surfaceRoom }]}>
				<Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>
					{i18n.t('Onboarding_join_open_description')}
				</Text>
				<Button
					type='secondary'
					title={i18n.t('Join_our_open_workspace')}
					onPress={onPress}
					loading={loading}
					color={colors.fontSecondaryInfo}
					style={[styles.button, { borderColor: colors.buttonFontSecondary }]}
					testID='new-server-view-open'
				/>
			</View>
		</View>
	);
}

/**
 * The side margins shrink from 24 to 12 to none, so each layer is wider than the one above it. The
 * strips are rounded at the top only, as their lower edges meet the next layer.
 */
const styles = StyleSheet.create({
	edge: { height: 8, borderTopLeftRadius: 8, borderTopRightRadius: 8 },
	last: { marginHorizontal: 24 },
	middle: { marginHorizontal: 12 },
	card: { padding: 16, borderRadius: 8, gap: 12 },
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 14 },
	button: { borderWidth: 1, marginBottom: 0, backgroundColor: 'transparent' }
});
