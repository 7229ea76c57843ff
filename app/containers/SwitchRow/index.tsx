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
}

/** A switch with its name; a press anywhere on the row moves it. The line below belongs to it. */
export function SwitchRow({ value, onChange, switchTestID, ...row }: SwitchRowProps) {
	return (
		<>
			<List.Item
				{...row}
				right={() => <ShownSwitch value={value} disabled={row.disabled} testID={switchTestID} />}
				additionalAccessibilityLabel={value}
				accessibilityRole='switch'
				checked={value}
				onPress={() => onChange(!value)}
			/>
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

const styles = StyleSheet.create({ untouchable: { pointerEvents: 'none' } });
