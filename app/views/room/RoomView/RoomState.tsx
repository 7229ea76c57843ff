/*
 * Fills the screen with an icon, a title and sometimes a description when a room can't be read.
 * The problem alone picks the icon and the texts; the room only lends its name to one of the
 * titles.
 */
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { EncryptionProblem, Room } from './useRoom';

/**
 * Longest part of a room's name that goes into the title, in UTF-16 units. A name of 40 keeps its
 * first 30, with no dots to mark the cut.
 */
const NAME_LENGTH = 30;

interface RoomStateProps {
	room: Room;
	problem: EncryptionProblem;
}

/** Stands in place of a room whose messages the user can't read yet, and says why. */
export function RoomState({ room, problem }: RoomStateProps) {
	const { colors } = useTheme();
	const { icon, title, description } = textsFor(room, problem);
	return (
		<SafeAreaContainer
			style={[styles.container, { backgroundColor: colors.surfaceRoom }]}
			testID='room-view-encrypted-room'
		>
			<View style={[styles.badge, { backgroundColor: colors.surfaceNeutral }]}>
				<CustomIcon name={icon} size={42} color={colors.fontSecondaryInfo} />
			</View>
			<Text style={[styles.title, { color: colors.fontTitlesLabels }]}>{title}</Text>
			{description && <Text style={[styles.description, { color: colors.fontDefault }]}>{description}</Text>}
		</SafeAreaContainer>
	);
}

function textsFor(
	room: Room,
	problem: EncryptionProblem
): { readonly icon: IconName; readonly title: string; readonly description?: string } {
	// Any problem other than a missing key falls through to the title with the room's name.
	if (problem === 'missing-key') {
		return {
			icon: 'clock',
			title: i18n.t('missing_room_e2ee_title'),
			description: i18n.t('missing_room_e2ee_description')
		};
	}
	// The text that goes with it asks for the password, which can't be entered anywhere yet.
	const room_name = getRoomTitle(room).slice(0, NAME_LENGTH);
	// Has no description, so the component leaves out the second text altogether.
	return { icon: 'encrypted', title: i18n.t('encrypted_room_title', { room_name }) };
}

/**
 * The badge is a circle because its radius of 29 is half of its 58; change them together. The icon
 * of 42 leaves 8 on each side.
 */
const styles = StyleSheet.create({
	container: { alignItems: 'center', justifyContent: 'center', gap: 16, paddingHorizontal: 24 },
	badge: { width: 58, height: 58, borderRadius: 29, alignItems: 'center', justifyContent: 'center' },
	title: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 24 },
	description: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16 }
});
