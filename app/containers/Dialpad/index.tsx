import { StyleSheet, View } from 'react-native';
import { useCallLayoutMode } from '@/containers/calls/callLayout';
import { FormTextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import { useDialpadValue } from '@/media-signaling/callStore';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { DialpadProvider } from './DialpadContext';
import { DialpadGrid } from './DialpadGrid';

/** For the menus of whoever picks up by machine: each key goes into the call as its tone. */
export function Dialpad({ testID = 'dialpad' }: { testID?: string }) {
	const { width, height } = useResponsiveLayout();
	const { layoutMode } = useCallLayoutMode();
	const display = <Display testID={`${testID}-input`} />;
	return (
		<DialpadProvider>
			{width > height && layoutMode === 'narrow' ? (
				<View testID='dialpad-landscape-container' style={styles.row}>
					<View style={styles.half}>{display}</View>
					<View style={styles.half}>
						<DialpadGrid />
					</View>
				</View>
			) : (
				<View style={styles.column}>
					{display}
					<DialpadGrid />
				</View>
			)}
		</DialpadProvider>
	);
}

function Display({ testID }: { testID: string }) {
	return (
		<FormTextInput
			value={useDialpadValue()}
			editable={false}
			multiline
			// Without any text it would have no line, and the first tone would push the keys down.
			placeholder=' '
			keyboardType='phone-pad'
			showErrorMessage={false}
			accessibilityLabel={i18n.t('Dialpad')}
			testID={testID}
		/>
	);
}

const styles = StyleSheet.create({
	column: { alignSelf: 'center', width: '100%', maxWidth: 400, gap: 16, padding: 16 },
	row: { flexDirection: 'row', alignItems: 'center', gap: 16, padding: 16 },
	half: { flex: 1 }
});
