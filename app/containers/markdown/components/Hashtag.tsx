/*
 * Draws a room's name and opens the room on a press. The name is matched against the message's
 * channels, and without a match it stays plain text with its sign. A press looks for the user's
 * subscription on the device first and asks the workspace only if there is none. A room found that
 * way leads to its details where the context can show them, otherwise to the room itself.
 */
import { memo } from 'react';
import { Text } from 'react-native';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { useUserPreferences } from '@/database/useUserPreferences';
import { showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import { screenInFront } from '@/lib/navigation/navigationService';
import { sendLoadingEvent } from '@/lib/signals/loadingOverlay';
import { ROOM_MENTIONS_PREFERENCES_KEY } from '@/lib/storageKeys';
import { PressableText } from '@/platform/elements/PressableText';
import { getRoomInfo, type ServerRoom } from '@/server/calls/rooms';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import type { ServerCalls } from '@/server/serverCalls';
import { goRoom } from '@/services/rooms/goRoom';
import { useTheme } from '@/theme/ThemeContext';
import { useMarkdownContext } from '../MarkdownContext';
import styles from '../styles';

/** A room's name in a text. It stands out and leads there when the workspace knows the room. */
export const Hashtag = memo(({ hashtag }: { hashtag: string }) => {
	const { colors } = useTheme();
	const { channels, navToRoomInfo, textStyle } = useMarkdownContext();
	const [isSignShown] = useUserPreferences(ROOM_MENTIONS_PREFERENCES_KEY, false);

	const room = channels?.find(({ name }) => name === hashtag);
	if (!room) return <Text style={[styles.text, textStyle, { color: colors.fontDefault }]}>{`#${hashtag}`}</Text>;

	const open = async () => {
		const rid = room._id;
		if (!rid) return;
		// Screen and workspace are taken before the first wait, so what follows still belongs to
		// the place where the press was made.
		const screen = screenInFront();
		const workspace = connectedWorkspace();
		// A lookup that fails counts as no subscription, and the workspace is asked instead.
		const subscription = await getSubscriptionByRoomId(rid, workspace.database).catch(() => null);
		if (!screen.isFocused()) return;
		if (subscription) {
			await goRoom({ item: subscription });
			return;
		}
		const found = await askForRoom(rid, workspace);
		// Whoever has left the screen during the request is neither led elsewhere nor shown an
		// alert.
		if (!screen.isFocused()) return;
		if (!found) showErrorAlert(i18n.t('The_room_does_not_exist'), i18n.t('Room_not_found'));
		else if (navToRoomInfo) navToRoomInfo({ t: 'c', rid });
		else await goRoom({ item: { ...found, rid } });
	};
	return (
		<PressableText style={[styles.mention, textStyle, { color: colors.fontInfo }]} onPress={open}>
			{(isSignShown ? '#' : '') + hashtag}
		</PressableText>
	);
});
Hashtag.displayName = 'Hashtag';

/** The workspace answers only about rooms that the user may see. */
async function askForRoom(rid: string, workspace: ServerCalls): Promise<ServerRoom | null> {
	sendLoadingEvent({ visible: true });
	try {
		const { success, room } = await getRoomInfo(rid, workspace);
		// A refusal, an answer without a room and a failed call all end as null, and so in the
		// same alert.
		return (success && room) || null;
	} catch {
		return null;
	} finally {
		// This must run after a failure, too, or the loading overlay would stay.
		sendLoadingEvent({ visible: false });
	}
}
