import { StyleSheet, View } from 'react-native';
import { useBarHeight } from '@/containers/ActionSheet/ActionSheetContent';
import { heightForContent } from '@/containers/ActionSheet/detents';
import { useCallLayoutMode } from '@/containers/calls/callLayout';
import { FormTextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import { useDialpadValue } from '@/media-signaling/callStore';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { DialpadProvider } from './DialpadContext';
import { DialpadGrid } from './DialpadGrid';

/** That of a phone on its side, however wide it is. */
const LOW_WINDOW = 480;
const PADDING = 16;
/** With one line. */
const DISPLAY_HEIGHT = 56;

/** For the menus of whoever picks up by machine: each key goes into the call as its tone. */
export function Dialpad({ testID = 'dialpad' }: { testID?: string }) {
	const { width, height } = useResponsiveLayout();
	const { layoutMode } = useCallLayoutMode();
	const barHeight = useBarHeight();
	const display = <Display testID={`${testID}-input`} />;
	const isBeside = width > height && (layoutMode === 'narrow' || height < LOW_WINDOW);
	// Whoever has to scroll presses keys with that.
	const beside = barHeight + 2 * PADDING + (isBeside ? 0 : DISPLAY_HEIGHT + PADDING);
	const grid = <DialpadGrid height={heightForContent(height) - beside} />;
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
			testID={testID}
		/>
	);
}

const styles = StyleSheet.create({
	column: { alignSelf: 'center', width: '100%', maxWidth: 400, gap: PADDING, padding: PADDING },
	row: { flexDirection: 'row', alignItems: 'center', gap: PADDING, padding: PADDING },
	half: { flex: 1 }
});
