import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePeerAutocompleteStore } from '@/services/calls/peerSearch';
import { useTheme } from '@/theme/ThemeContext';
import { CreateCall } from './CreateCall';
import { FilterHeader } from './FilterHeader';
import { PeerList } from './PeerList';
import { SelectedPeer } from './SelectedPeer';

/** Where a voice call begins, unless somebody is called at once. It is shown in the action sheet. */
export function NewMediaCall() {
	const { colors } = useTheme();
	useEffect(() => usePeerAutocompleteStore.getState().reset, []);
	return (
		<View style={[styles.container, { backgroundColor: colors.surfaceLight }]}>
			<FilterHeader />
			<SelectedPeer />
			<PeerList />
			<CreateCall />
		</View>
	);
}

const styles = StyleSheet.create({ container: { gap: 16, padding: 16 } });
