/*
 * Stands in for the conference while it runs in another app. It offers the ways to share a guest
 * link, taken from the same choices as the share menu, and a button that hands control back to the
 * parent through onLeave. It keeps no state of its own and doesn't end the conference itself.
 */
import { ScrollView, StyleSheet, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/containers/Button';
import { CustomIcon } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import log from '@/lib/log';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { ConferenceParams } from '../params';
import { CHOICES } from './ShareMenu';
import { shareGuestLink } from './shareGuestLink';

/** The conference goes on in another app. */
export function HandedOffCall({ call, onLeave }: { call: ConferenceParams; onLeave: () => void }) {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	// The bottom padding overrides the general 24 and adds the safe area to it: an inset of 34
	// gives 58. As the content may grow, it is centred when it's short and scrolls when it's long.
	return (
		<ScrollView
			style={{ backgroundColor: colors.surfaceRoom }}
			contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
		>
			<CustomIcon name='phone' size={48} color={colors.fontDefault} />
			<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
				{i18n.t('Call_in_progress')}
			</Text>
			<Text style={[styles.text, { color: colors.fontDefault }]}>{i18n.t('Call_running_in_jitsi')}</Text>
			<Text style={[styles.text, styles.label, { color: colors.fontSecondaryInfo }]}>
				{i18n.t('Share_link_to_join')}
			</Text>
			{CHOICES.map(({ title, icon, audioOnly }) => {
				// The audio-only choice gets the quieter secondary look, the other one the primary
				// look with white text.
				const color = audioOnly ? colors.fontDefault : colors.fontWhite;
				const ground = audioOnly ? colors.buttonBackgroundSecondaryDefault : colors.buttonBackgroundPrimaryDefault;
				// The title serves as key, spoken label and text, so no two choices may share one.
				// The same audioOnly that picks the colours goes into the link, and a failure to
				// share is logged.
				return (
					<Touch
						key={title}
						accessibilityLabel={i18n.t(title)}
						onPress={() => shareGuestLink(call, audioOnly).catch(log)}
						rectButtonStyle={styles.button}
						style={[styles.share, { backgroundColor: ground }]}
					>
						<CustomIcon name={icon} size={20} color={color} />
						<Text style={[styles.shareText, { color }]}>{i18n.t(title)}</Text>
					</Touch>
				);
			})}
			<Button
				title={i18n.t('Back_to_chat')}
				type='secondary'
				backgroundColor='transparent'
				onPress={onLeave}
				style={[styles.button, styles.outlined, { borderColor: colors.strokeMedium }]}
				testID='jitsi-back-to-chat'
			/>
		</ScrollView>
	);
}

/**
 * Later styles win where they are combined: 'label' comes after 'text' and so lowers its size from
 * 16 to 14.
 */
const styles = StyleSheet.create({
	content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24 },
	title: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 24 },
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16 },
	label: { marginTop: 24, fontSize: 14 },
	button: { width: '100%', maxWidth: 400, marginBottom: 0 },
	share: {
		minHeight: 48,
		flexDirection: 'row',
		alignItems: 'center',
		justifyContent: 'center',
		gap: 8,
		borderRadius: 4
	},
	shareText: { ...sharedStyles.textMedium, fontSize: 16 },
	outlined: { marginTop: 12, borderWidth: 1 }
});
