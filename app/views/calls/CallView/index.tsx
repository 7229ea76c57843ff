import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useCallStore } from '@/media-signaling/callStore';
import { startRingback } from '@/platform/calls/ringing';
import { CallButtons } from './CallButtons';
import { CallerInfo } from './CallerInfo';

/** The running voice call. The bar above it goes on when the user leaves. */
export function CallView() {
	const call = useCallStore(state => state.call);
	useFocusOfCall();
	useRingback();
	if (!call) return null;
	return (
		<SafeAreaContainer testID='call-view-container' style={styles.container}>
			<CallerInfo />
			<CallButtons />
		</SafeAreaContainer>
	);
}

/** The bar has to know by whatever way this screen came to the front or left it. */
function useFocusOfCall(): void {
	const navigation = useAppNavigation();
	const isFocused = useIsFocused();
	const call = useCallStore(state => state.call);
	const setFocused = useCallStore(state => state.setFocused);
	useEffect(() => {
		if (!isFocused) return undefined;
		if (call) {
			setFocused(true);
			return () => setFocused(false);
		}
		// It would be an empty screen without a way out.
		if (navigation.isFocused() && navigation.canGoBack()) navigation.goBack();
		return undefined;
	}, [isFocused, call, setFocused, navigation]);
}

/** What the caller hears until somebody answers. */
function useRingback(): void {
	const isRinging = useCallStore(({ callState, direction }) => callState === 'ringing' && direction === 'outgoing');
	useEffect(() => {
		return isRinging ? startRingback() : undefined;
	}, [isRinging]);
}

const styles = StyleSheet.create({ container: { justifyContent: 'space-between' } });
