/*
 * Shows the chosen peer as a chip with a cross that takes the choice back. SelectedPeer follows
 * the store and draws nothing while it holds null; SelectedPeerInner draws whichever peer it is
 * given, but its cross still writes to the store.
 */
import { StyleSheet, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import { Pressable } from '@/platform/elements/Pressable';
import { type PeerOption, usePeerAutocompleteStore } from '@/services/calls/peerSearch';
import { useTheme } from '@/theme/ThemeContext';
import { PeerItemInner } from './PeerItem';

export function SelectedPeer() {
	const selectedPeer = usePeerAutocompleteStore(state => state.selectedPeer);
	return selectedPeer && <SelectedPeerInner selectedPeer={selectedPeer} />;
}

export function SelectedPeerInner({ selectedPeer }: { selectedPeer: PeerOption }) {
	const { colors } = useTheme();
	// Setting null removes the chip, disables the call button, and lets the list show its options
	// again, since all three read the same selectedPeer.
	const setSelectedPeer = usePeerAutocompleteStore(state => state.setSelectedPeer);
	return (
		<View style={[styles.chip, { backgroundColor: colors.buttonBackgroundSecondaryDefault }]}>
			<PeerItemInner option={selectedPeer} />
			<Pressable
				onPress={() => setSelectedPeer(null)}
				hitSlop={10}
				accessibilityRole='button'
				accessibilityLabel={i18n.t('Remove')}
				testID='new-media-call-clear-selected-peer'
			>
				<CustomIcon name='close' size={20} />
			</Pressable>
		</View>
	);
}

/**
 * The chip is as wide as its content up to the full width. Beyond that the label shrinks and is
 * cut off, and the cross keeps its place.
 */
const styles = StyleSheet.create({
	chip: {
		flexDirection: 'row',
		alignItems: 'center',
		alignSelf: 'flex-start',
		maxWidth: '100%',
		gap: 12,
		padding: 8,
		borderRadius: 8
	}
});
