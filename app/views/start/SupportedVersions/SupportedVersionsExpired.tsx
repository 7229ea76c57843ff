import { useState } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { Button } from '@/containers/Button';
import i18n from '@/i18n';
import log from '@/lib/log';
import { checkSupportAgain } from '@/services/session/supportedVersions/checkSupportAgain';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { LearnMoreButton } from './LearnMoreButton';
import { Notice, styles } from './Notice';

/** So long an answer may take to change the screen. */
const CHECK_TIME = 3000;

/** Takes the place of the rooms of a workspace that is too old for the app. */
export function SupportedVersionsExpired() {
	const { colors } = useTheme();
	const workspace_name = useAppSelector(state => state.server.name) ?? '';
	const [isChecking, setIsChecking] = useState(false);

	async function checkAgain(): Promise<void> {
		setIsChecking(true);
		try {
			await checkSupportAgain();
			await new Promise(resolve => setTimeout(resolve, CHECK_TIME));
		} catch (error) {
			log(error);
		}
		setIsChecking(false);
	}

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

const { button } = StyleSheet.create({ button: { alignSelf: 'stretch', marginBottom: 0 } });
