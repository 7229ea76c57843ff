import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import * as List from '@/containers/List';
import { Switch } from '@/containers/Switch';
import { setReachable } from '@/platform/input/pageFocus';

type SwitchRowProps = List.ItemTexts & SwitchOptions;

interface SwitchOptions
	extends Omit<
		List.ItemOptions,
		'right' | 'onPress' | 'accessibilityRole' | 'checked' | 'additionalAccessibilityLabel'
	> {
	value: boolean;
	/** Gets what the switch is to show from now on. */
	onChange: (value: boolean) => void;
	switchTestID?: string;
	/** Among fields instead of in a list: as wide as they are, without a line, and with the whole hint. */
	inForm?: boolean;
}

/** A switch with its name; a press anywhere on the row moves it. In a list the line below belongs to it. */
export function SwitchRow({ value, onChange, switchTestID, inForm = false, ...row }: SwitchRowProps) {
	const item = (
		<List.Item
			{...(inForm && { subtitleNumberOfLines: 0, style: styles.inForm })}
			{...row}
			right={() => <ShownSwitch value={value} disabled={row.disabled} testID={switchTestID} />}
			additionalAccessibilityLabel={value}
			accessibilityRole='switch'
			checked={value}
			onPress={() => onChange(!value)}
		/>
	);
	if (inForm) return item;
	return (
		<>
			{item}
			<List.Separator />
		</>
	);
}

/** The row takes the presses, the focus and the screen reader's attention, so that there is one stop for all. */
function ShownSwitch(props: { value: boolean; disabled?: boolean; testID?: string }) {
	const place = useRef<View>(null);
	useLayoutEffect(() => setReachable(place.current, false), []);
	return (
		<View ref={place} style={styles.untouchable}>
			<Switch {...props} accessible={false} />
		</View>
	);
}

const styles = StyleSheet.create({
	// The row has the padding of a list's, the form has one already.
	inForm: { marginHorizontal: -List.PADDING_HORIZONTAL, paddingVertical: 6 },
	untouchable: { pointerEvents: 'none' }
});
