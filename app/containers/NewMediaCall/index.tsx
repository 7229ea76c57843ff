import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePeerAutocompleteStore } from '@/services/calls/peerSearch';
import { useTheme } from '@/theme/ThemeContext';
import { CreateCall } from './CreateCall';
import { FilterHeader } from './FilterHeader';
import { PeerList } from './PeerList';
import { SelectedPeer } from './SelectedPeer';

/** Where a voice call begins, unless somebody is called at once. It is shown in the action sheet. */
export function NewMediaCall() {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	useEffect(() => usePeerAutocompleteStore.getState().reset, []);
	return (
		<View style={[styles.container, { paddingBottom: bottom + 16, backgroundColor: colors.surfaceLight }]}>
			<FilterHeader />
			<SelectedPeer />
			<PeerList />
			<CreateCall />
		</View>
	);
}

const styles = StyleSheet.create({ container: { gap: 16, padding: 16 } });
