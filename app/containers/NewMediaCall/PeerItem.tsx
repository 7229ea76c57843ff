/*
 * Draws a peer as a picture, a presence mark for users, and a label. PeerItem wraps this in a
 * pressable row and hands the whole option back when pressed, while PeerItemInner is the bare
 * content, which the chip of the chosen peer uses as well.
 */
import { StyleSheet, Text, View } from 'react-native';
import Avatar from '@/containers/Avatar';
import { CustomIcon } from '@/containers/CustomIcon';
import { StatusContainer } from '@/containers/Status';
import { Touch } from '@/containers/Touch';
import type { PeerOption } from '@/services/calls/peerSearch';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface PeerItemProps {
	option: PeerOption;
	onSelectOption: (option: PeerOption) => void;
}

export function PeerItem({ option, onSelectOption }: PeerItemProps) {
	return (
		<Touch
			onPress={() => onSelectOption(option)}
			accessibilityRole='button'
			accessibilityLabel={option.label}
			testID={`new-media-call-option-${option.value}`}
			style={styles.row}
		>
			<PeerItemInner option={option} />
		</Touch>
	);
}

/**
 * For a user, value is the id by which the presence is looked up, so a SIP peer gets no mark. The
 * avatar is made from the user name, or from the label if that is missing or empty.
 */
export function PeerItemInner({ option: { type, value, label, username } }: Pick<PeerItemProps, 'option'>) {
	const { colors } = useTheme();
	return (
		<View style={styles.content}>
			<View style={styles.picture}>
				{type === 'sip' ? (
					<CustomIcon name='phone-in' size={24} />
				) : (
					<Avatar text={username || label} size={28} accessible={false} />
				)}
			</View>
			{type === 'user' && <StatusContainer id={value} size={16} />}
			<Text numberOfLines={1} style={[styles.label, { color: colors.fontDefault }]}>
				{label}
			</Text>
		</View>
	);
}

const styles = StyleSheet.create({
	row: { minHeight: 48, justifyContent: 'center', paddingVertical: 8 },
	content: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: 8 },
	picture: { width: 28, alignItems: 'center' },
	label: { ...sharedStyles.textMedium, flexShrink: 1, fontSize: 16 }
});
