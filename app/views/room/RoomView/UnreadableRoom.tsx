/*
 * Fills a room's place with a centred notice: an icon in a round badge, a heading, a description
 * and whatever actions the caller passes as children. The notice holds no state and decides
 * nothing itself, so the caller picks the icon, the words and the buttons for each reason. A
 * ready-made button that leads to an explanation of encryption stands beside it for use among
 * those children.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Button } from '@/containers/Button';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { LEARN_MORE_E2EE_URL } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { openUrl } from '@/platform/links';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface UnreadableRoomProps {
	icon: IconName;
	title: string;
	description: string;
	/** What can be done about it. */
	children: ReactNode;
	testID?: string;
}

/** Why an encrypted room can't be read yet, in place of its messages and of all that would write there. */
export function UnreadableRoom({ icon, title, description, children, testID }: UnreadableRoomProps) {
	const { colors } = useTheme();
	return (
		<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }} testID={testID}>
			<ScrollView contentContainerStyle={styles.content}>
				<View style={[styles.badge, { backgroundColor: colors.surfaceNeutral }]}>
					<CustomIcon name={icon} size={42} color={colors.fontSecondaryInfo} />
				</View>
				<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
					{title}
				</Text>
				<Text style={[styles.description, { color: colors.fontDefault }]}>{description}</Text>
				<View style={styles.buttons}>{children}</View>
			</ScrollView>
		</SafeAreaContainer>
	);
}

/**
 * A failure to open the page is only logged, so the user sees no message and the notice stays as
 * it was.
 */
export function LearnMore() {
	const { colors } = useTheme();
	return (
		<Button
			type='secondary'
			title={i18n.t('Learn_more')}
			backgroundColor={colors.surfaceTint}
			onPress={() => void openUrl(LEARN_MORE_E2EE_URL).catch(log)}
		/>
	);
}

/**
 * With `flexGrow: 1` a short notice is centred in the full height, while a long one can still grow
 * past it and scroll. The badge is a circle because its radius of 29 is half of its 58.
 */
const styles = StyleSheet.create({
	content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 },
	badge: { width: 58, height: 58, borderRadius: 29, alignItems: 'center', justifyContent: 'center' },
	title: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 24 },
	description: {
		...sharedStyles.textRegular,
		...sharedStyles.textAlignCenter,
		fontSize: 16,
		lineHeight: 22,
		maxWidth: 480
	},
	buttons: { width: '100%', maxWidth: 400, marginTop: 8 }
});
