/*
 * Tells the user that the workspace is no longer supported, and offers to check again or read
 * more. A press starts the check and shows the button as loading for a fixed time, whatever the
 * answer. The time of the press is kept outside the component, so that a screen mounted anew
 * during the check still shows it.
 */
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { Button } from '@/containers/Button';
import i18n from '@/i18n';
import log from '@/lib/log';
import { checkSupportAgain } from '@/services/session/supportedVersions/checkSupportAgain';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { useTheme } from '@/theme/ThemeContext';
import { LearnMoreButton } from './LearnMoreButton';
import { Notice, styles } from './Notice';

/** Takes the place of the rooms of a workspace that is too old for the app. */
export function SupportedVersionsExpired() {
	const { colors } = useTheme();
	const { name } = useAppSelector(state => state.server);
	const workspace_name = useSetting('Site_Name') || name;
	const { isChecking, checkAgain } = useCheckAgain();
	return (
		<ScrollView style={{ backgroundColor: colors.surfaceRoom }}>
			<Notice>
				<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
					{i18n.t('Supported_versions_expired_title', { workspace_name })}
				</Text>
				<Text style={[styles.text, { color: colors.fontDefault }]}>
					{i18n.t('Supported_versions_expired_description')}
				</Text>
				<Button title={i18n.t('Check_again')} loading={isChecking} onPress={checkAgain} style={button} />
				<LearnMoreButton />
			</Notice>
		</ScrollView>
	);
}

/** So long an answer may take to change the screen. */
const CHECK_TIME = 3000;

/** The check draws the screens anew, and is still under way then. */
let checkedAt = 0;

function useCheckAgain() {
	// A screen mounted 1000 ms after a press starts out as checking, and its own timer then runs
	// the full 3000 ms. Without a press `checkedAt` is 0, which lies far enough back to give
	// false.
	const [isChecking, setIsChecking] = useState(() => Date.now() - checkedAt < CHECK_TIME);
	useEffect(() => {
		if (!isChecking) return undefined;
		const timer = setTimeout(() => setIsChecking(false), CHECK_TIME);
		return () => clearTimeout(timer);
	}, [isChecking]);

	function checkAgain(): void {
		// Noted before the check begins, because a screen that mounts as its result reads this.
		checkedAt = Date.now();
		setIsChecking(true);
		checkSupportAgain().catch(log);
	}
	return { isChecking, checkAgain };
}

const { button } = StyleSheet.create({ button: { alignSelf: 'stretch', marginBottom: 0 } });
