import { FlatList, StyleSheet } from 'react-native';
import * as List from '@/containers/List';
import { usePeerAutocompleteStore } from '@/services/calls/peerSearch';
import { usePermissions } from '@/services/workspace/usePermissions';
import { PeerItem } from './PeerItem';

const TELEPHONE = ['allow-external-voice-calls'] as const;

/** Whom the user may mean. Only those who may call telephone numbers are offered what they have typed as one. */
export function PeerList() {
	const selectedPeer = usePeerAutocompleteStore(state => state.selectedPeer);
	const setSelectedPeer = usePeerAutocompleteStore(state => state.setSelectedPeer);
	const options = usePeerAutocompleteStore(state => state.options);
	const [mayDial] = usePermissions(TELEPHONE);
	const offered = mayDial ? options : options.filter(({ type }) => type === 'user');
	if (selectedPeer || offered.length === 0) return null;
	return (
		<FlatList
			data={offered}
			keyExtractor={({ type, value }) => `${type}:${value}`}
			renderItem={({ item }) => <PeerItem option={item} onSelectOption={setSelectedPeer} />}
			ItemSeparatorComponent={List.Separator}
			keyboardShouldPersistTaps='always'
			style={styles.list}
		/>
	);
}

/** The button below stays in sight. */
const styles = StyleSheet.create({ list: { flexGrow: 0, maxHeight: 240 } });
