/*
 * Shows the workspace's warning in one of two frames around the same content: a modal screen in
 * the master-detail layout, an action sheet otherwise. The opening function picks the frame when
 * it is called, and the content reads its message from the store by itself. So neither frame
 * passes the message on.
 */
import { ScrollView, Text } from 'react-native';
import { showActionSheetRef } from '@/containers/ActionSheet';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { getIsMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import { NavigationService, useAppRoute } from '@/lib/navigation/navigationService';
import { useTheme } from '@/theme/ThemeContext';
import { LearnMoreButton } from './LearnMoreButton';
import { Notice, styles } from './Notice';
import { useSupportedVersionMessage } from './useSupportedVersionMessage';

/** Says in the sheet, or in a form beside the open room, that the workspace will soon be too old for the app. */
export function openSupportedVersionsWarning(params?: { readonly showCloseButton: boolean }): void {
	if (getIsMasterDetail()) {
		NavigationService.navigate('ModalStackNavigator', { screen: 'SupportedVersionsWarning', params });
	} else {
		// The sheet makes no use of `params`; `showCloseButton` matters only to the modal screen.
		showActionSheetRef({
			name: i18n.t('Supported_versions_warning_update_required'),
			children: <SupportedVersionsWarning />
		});
	}
}

export function SupportedVersionsWarningScreen() {
	const { params } = useAppRoute<'SupportedVersionsWarning'>();
	// Opened without params, the screen gets no close button.
	useSheetHeader({
		title: i18n.t('Supported_versions_warning_update_required'),
		closes: Boolean(params?.showCloseButton)
	});
	return (
		<SafeAreaContainer>
			<ScrollView>
				<SupportedVersionsWarning />
			</ScrollView>
		</SafeAreaContainer>
	);
}

function SupportedVersionsWarning() {
	const { colors } = useTheme();
	const message = useSupportedVersionMessage();
	// The message can disappear from the store while this is open, and the frame is then left
	// empty.
	if (!message) return null;
	const { title, subtitle, description, link } = message;
	return (
		<Notice>
			{!!title && (
				<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]} testID='sv-warn-title'>
					{title}
				</Text>
			)}
			{!!subtitle && (
				<Text style={[styles.subtitle, { color: colors.fontDefault }]} testID='sv-warn-subtitle'>
					{subtitle}
				</Text>
			)}
			{!!description && (
				<Text style={[styles.text, { color: colors.fontDefault }]} testID='sv-warn-description'>
					{description}
				</Text>
			)}
			<LearnMoreButton link={link} testID='sv-warn-button' />
		</Notice>
	);
}
