/*
 * Shows the screen on which a room is edited, from its picture and texts down to archiving and
 * deletion. The outer component follows the room's local row and shows an empty frame until the
 * type is known. The inner one creates a single form and hands it to the text fields and the
 * switches, so that all of them edit the same values and one button saves or resets them together.
 * The picture, archiving and deletion do not pass through that form.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AvatarWithEdit } from '@/containers/Avatar/AvatarWithEdit';
import { Button } from '@/containers/Button';
import { useTitle } from '@/containers/Header/useTitle';
import { KeyboardView } from '@/containers/KeyboardView';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { useTheme } from '@/theme/ThemeContext';
import type { KnownRoom } from '../params';
import { useStoredRoom } from '../useStoredRoom';
import { RoomEnds } from './RoomEnds';
import { Switches } from './Switches';
import { TextFields } from './TextFields';
import { useRoomForm } from './useRoomForm';

/** All that can be changed about a room. */
export function RoomInfoEditView() {
	const { rid } = useAppRoute<'RoomInfoEditView'>().params;
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const room = useStoredRoom(rid);
	useTitle(i18n.t('Room_Info_Edit'));
	return (
		<KeyboardView>
			<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }} testID='room-info-edit-view'>
				<ScrollView
					contentContainerStyle={[styles.content, { paddingBottom: bottom + PADDING }]}
					testID='room-info-edit-view-list'
					{...scrollViewKeyboardProps}
				>
					{/* An empty form would say that the room has no topic, and save that. */}
					{room?.t && <RoomForm room={{ ...room, t: room.t }} />}
				</ScrollView>
			</SafeAreaContainer>
		</KeyboardView>
	);
}

/**
 * A component of its own because useRoomForm is a hook and can't be called under a condition.
 * Mounted only once the row is there, it can rely on a room with a type.
 */
function RoomForm({ room }: { room: KnownRoom & { readonly t: string } }) {
	const form = useRoomForm(room);
	// There may be no way to open that screen. Then no handler is passed on, instead of one that
	// does nothing.
	const openAvatar = useOpenScreen('ChangeAvatarView');
	const editAvatar = () => openAvatar?.({ titleHeader: i18n.t('Room_Info'), room, t: room.t, context: 'room' });
	return (
		<>
			<View style={styles.avatar}>
				<AvatarWithEdit
					text={room.name}
					type={room.t}
					rid={room.rid}
					editAccessibilityLabel={i18n.t('Edit_Room_Photo')}
					handleEdit={openAvatar && editAvatar}
				/>
			</View>
			<TextFields {...form} />
			<Switches {...form} room={room} />
			<Button
				title={i18n.t('Save_Changes')}
				disabled={!form.isChanged}
				onPress={form.submit}
				style={styles.save}
				testID='room-info-edit-view-submit'
			/>
			<List.Separator style={styles.divider} />
			<Button
				title={i18n.t('RESET')}
				type='secondary'
				disabled={!form.isChanged}
				onPress={form.reset}
				testID='room-info-edit-view-reset'
			/>
			<RoomEnds room={room} />
		</>
	);
}

/**
 * Also added to the safe area below, where the sum replaces the padding of the content style: an
 * inset of 34 gives 50 at the bottom and leaves 16 on the other sides.
 */
const PADDING = 16;

const styles = StyleSheet.create({
	content: { padding: PADDING },
	avatar: { alignItems: 'center', marginBottom: 24 },
	save: { marginTop: 16 },
	divider: { marginBottom: 20 }
});
