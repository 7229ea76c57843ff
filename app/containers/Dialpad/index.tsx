import { StyleSheet, View } from 'react-native';
import { heightForContent } from '@/containers/ActionSheet/detents';
import { LOW_WINDOW, useCallLayoutMode } from '@/containers/calls/callLayout';
import { FormTextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import { useDialpadValue } from '@/media-signaling/callStore';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { DialpadProvider } from './DialpadContext';
import { DialpadGrid, heightOfKeys } from './DialpadGrid';

const PADDING = 16;
const DISPLAY_HEIGHT = 50;
/** The device's own, at its highest. */
const BAR_HEIGHT = 24;

/**
 * For the menus of whoever picks up by machine: each key goes into the call as its tone. They do so when they are touched,
 * so all of them have to be in sight: a finger that scrolled would dial.
 */
export function Dialpad({ testID = 'dialpad' }: { testID?: string }) {
	const { width, height, fontScale } = useResponsiveLayout();
	const { layoutMode } = useCallLayoutMode();
	const isBeside = width > height && (layoutMode === 'narrow' || height < LOW_WINDOW);
	const besideKeys = isBeside ? PADDING : DISPLAY_HEIGHT * fontScale + 3 * PADDING;
	const keyHeight = heightOfKeys(heightForContent(height) - BAR_HEIGHT - besideKeys);
	const display = <Display testID={`${testID}-input`} />;
	const grid = <DialpadGrid keyHeight={keyHeight} />;
	return (
		<DialpadProvider>
			{isBeside ? (
				<View testID='dialpad-landscape-container' style={styles.row}>
					<View style={styles.half}>{display}</View>
					<View style={styles.half}>{grid}</View>
				</View>
			) : (
				<View style={styles.column}>
					{display}
					{grid}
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
			containerStyle={styles.display}
			testID={testID}
		/>
	);
}

const styles = StyleSheet.create({
	column: { alignSelf: 'center', width: '100%', maxWidth: 400, gap: PADDING, padding: PADDING },
	row: { flexDirection: 'row', alignItems: 'center', gap: PADDING, padding: PADDING, paddingVertical: PADDING / 2 },
	half: { flex: 1 },
	display: { marginBottom: 0 }
});
