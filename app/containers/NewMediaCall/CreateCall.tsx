/*
 * Draws the button that calls the peer chosen in the shared search store. It is disabled during an
 * active VoIP call or while nobody is chosen. A press hands the peer to placeCall, and a truthy
 * answer closes the action sheet that the form is shown in.
 */
import { StyleSheet, Text } from 'react-native';
import { hideActionSheetRef } from '@/containers/ActionSheet';
import { useIsOpen } from '@/containers/ActionSheet/useIsOpen';
import { CustomIcon } from '@/containers/CustomIcon';
import { placeCall } from '@/containers/calls/placeCall';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { useIsInActiveVoipCall } from '@/media-signaling/callStore';
import { isSelfUserId } from '@/media-signaling/mediaSession';
import { usePeerAutocompleteStore } from '@/services/calls/peerSearch';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export function CreateCall() {
	const { colors } = useTheme();
	const peer = usePeerAutocompleteStore(state => state.selectedPeer);
	// The hook has to stand before the ||. Behind !peer it would be skipped in some renders, and
	// React needs the same hooks in each one.
	const isDisabled = useIsInActiveVoipCall() || !peer;
	const isOpen = useIsOpen();

	async function call(): Promise<void> {
		if (!peer || (peer.type === 'user' && isSelfUserId(peer.value))) return;
		// isOpen is a function so that it can be asked after the await: the sheet may have been
		// closed while the call was being placed.
		if ((await placeCall(peer)) && isOpen()) hideActionSheetRef();
	}

	const color = isDisabled ? colors.statusFontSuccess : colors.buttonFontSuccess;
	return (
		<Touch
			onPress={() => void call()}
			disabled={isDisabled}
			accessibilityRole='button'
			accessibilityLabel={i18n.t('Call')}
			testID='new-media-call-button'
			underlayColor={colors.buttonBackgroundSuccessPress}
			style={[
				styles.button,
				{ backgroundColor: isDisabled ? colors.buttonBackgroundSuccessDisabled : colors.buttonBackgroundSuccessDefault }
			]}
		>
			<CustomIcon name='phone' size={24} color={color} />
			<Text style={[styles.title, { color }]}>{i18n.t('Call')}</Text>
		</Touch>
	);
}

const styles = StyleSheet.create({
	button: {
		flexDirection: 'row',
		alignItems: 'center',
		justifyContent: 'center',
		gap: 8,
		minHeight: 48,
		borderRadius: 4
	},
	title: { ...sharedStyles.textMedium, fontSize: 16 }
});
