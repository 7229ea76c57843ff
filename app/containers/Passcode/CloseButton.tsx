import { StyleSheet } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { CallerOnTop } from '@/containers/IncomingCall';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { hasNotch } from '@/platform/device';

/** Lies over a passcode screen that the user may leave, also to answer a call: who calls doesn't wait for ever. */
export function CloseButton({ onPress }: { onPress: () => void }) {
	return (
		<>
			<Touch
				rectButtonStyle={styles.place}
				style={styles.background}
				accessibilityLabel={i18n.t('Close')}
				onPress={onPress}
				testID='passcode-close'
			>
				<CustomIcon name='close' size={30} />
			</Touch>
			<CallerOnTop onAnswer={onPress} />
		</>
	);
}

const styles = StyleSheet.create({
	place: { position: 'absolute', start: 15, top: hasNotch ? 50 : 30 },
	background: { backgroundColor: 'transparent', borderRadius: 4 }
});
