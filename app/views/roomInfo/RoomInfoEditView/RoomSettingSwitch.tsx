/*
 * Lays out one labelled switch of the room form, with space beneath for what belongs to it. It
 * holds no state: the position comes from value and a tap is only reported, so the caller has to
 * pass the new value back. The labels arrive translated, hence SwitchRow is told not to translate
 * them.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SwitchRow } from '@/containers/SwitchRow';
import { joinTexts } from '@/i18n/joinTexts';

interface RoomSettingSwitchProps {
	value: boolean;
	disabled?: boolean;
	onValueChange: (value: boolean) => void;
	/** What the switch turns on. */
	leftLabelPrimary: string;
	/** What the present position means for the room. */
	leftLabelSecondary?: string;
	/** What the position lets the user choose. */
	children?: ReactNode;
	testID: string;
}

export function RoomSettingSwitch(props: RoomSettingSwitchProps) {
	const { value, disabled, onValueChange, leftLabelPrimary, leftLabelSecondary, children, testID } = props;
	return (
		<View style={!!children && styles.withMore}>
			<SwitchRow
				inForm
				title={leftLabelPrimary}
				translateTitle={false}
				subtitle={leftLabelSecondary}
				translateSubtitle={false}
				accessibilityLabel={joinTexts('sentences', leftLabelPrimary, leftLabelSecondary)}
				value={value}
				disabled={disabled}
				onChange={onValueChange}
				switchTestID={testID}
			/>
			{children}
		</View>
	);
}

/**
 * Children that are false, as those of a closed list, count as none, and the gap goes with them.
 */
const styles = StyleSheet.create({ withMore: { marginBottom: 16 } });
