/*
 * Draws a phone button beside a person and, when pressed, opens an action sheet for starting a
 * call. The chosen person travels through the store of the peer search and not through props: the
 * button writes there, and the sheet's content is rendered without any.
 */
import { StyleSheet } from 'react-native';
import { showActionSheetRef } from '@/containers/ActionSheet';
import { CustomIcon } from '@/containers/CustomIcon';
import { useMediaCallPermission } from '@/containers/calls/useMediaCallPermission';
import { NewMediaCall } from '@/containers/NewMediaCall';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { useIsInActiveVoipCall } from '@/media-signaling/callStore';
import { isSelfUserId } from '@/media-signaling/mediaSession';
import { usePeerAutocompleteStore } from '@/services/calls/peerSearch';
import { useTheme } from '@/theme/ThemeContext';

/**
 * The name serves as the label of the chosen person, while the user id is what identifies them.
 */
interface CallButtonProps {
	/** Missing for a group, which can't be called. */
	userId?: string | null;
	name: string;
	username?: string;
	testID: string;
}

/** Opens the sheet in which a call begins, with this person chosen already. */
export function CallButton({ userId, name, username, testID }: CallButtonProps) {
	const { colors } = useTheme();
	const mayCall = useMediaCallPermission();
	const isInActiveCall = useIsInActiveVoipCall();
	// The hooks have to stay above this return, since React needs them in the same order on each
	// render. Nobody can call themselves, so the user's own row has no button. A call in progress
	// merely disables it.
	if (!mayCall || !userId || isSelfUserId(userId)) return null;

	function chooseCall(value: string): void {
		// The person is set before the sheet opens, so its first render can find them already
		// chosen.
		usePeerAutocompleteStore.getState().setSelectedPeer({ type: 'user', value, label: name, username });
		showActionSheetRef({
			name: i18n.t('New_call'),
			children: <NewMediaCall />,
			portraitSnaps: ['60%'],
			landscapeSnaps: ['90%'],
			enableContentPanningGesture: false,
			fullContainer: true
		});
	}

	return (
		<Touch
			onPress={() => chooseCall(userId)}
			disabled={isInActiveCall}
			accessibilityRole='button'
			accessibilityLabel={i18n.t('Voice_call')}
			testID={testID}
			style={styles.button}
		>
			<CustomIcon name='phone' size={22} color={isInActiveCall ? colors.fontDisabled : colors.fontDefault} />
		</Touch>
	);
}

const styles = StyleSheet.create({ button: { padding: 12, borderRadius: 4 } });
