/*
 * Draws one row of the list: a pressable part with avatar and name, and a call button next to it.
 * The two are siblings, so a press on the phone doesn't also open the conversation. The row itself
 * holds no state and leaves the opening to its caller.
 */
import { StyleSheet, Text, View } from 'react-native';
import Avatar from '@/containers/Avatar';
import { Touch } from '@/containers/Touch';
import { getRoomAvatar, getRoomTitle, getUidDirectMessage } from '@/helpers/rooms';
import type { Found } from '@/services/rooms/search';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { CallButton } from './CallButton';

interface ItemProps {
	room: Found;
	onPress: () => void;
}

/** Somebody to write to, or a group with which the user has written before. */
export function Item({ room, onPress }: ItemProps) {
	const { colors } = useTheme();
	const title = getRoomTitle(room);
	// A room named 'bob' gives 'new-message-view-item-bob', and its call button adds '-call' to
	// that.
	const testID = `new-message-view-item-${room.name}`;
	// A search hit carries the person's own id in _id. For a stored conversation, the other
	// person's id has to be derived from the room.
	return (
		<View style={styles.row}>
			<Touch
				onPress={onPress}
				accessibilityLabel={title}
				accessibilityRole='button'
				testID={testID}
				rectButtonStyle={styles.pressable}
				style={styles.person}
			>
				<Avatar text={getRoomAvatar(room)} size={30} accessible={false} />
				<Text numberOfLines={1} style={[styles.name, { color: colors.fontDefault }]}>
					{title}
				</Text>
			</Touch>
			<CallButton
				userId={room.search ? room._id : getUidDirectMessage(room)}
				name={title}
				username={room.username ?? room.name}
				testID={`${testID}-call`}
			/>
		</View>
	);
}

const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center' },
	pressable: { flex: 1 },
	person: {
		flexDirection: 'row',
		alignItems: 'center',
		gap: 16,
		minHeight: 54,
		paddingHorizontal: 16,
		paddingVertical: 8
	},
	name: { ...sharedStyles.textMedium, flex: 1, fontSize: 16 }
});
