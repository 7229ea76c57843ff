/*
 * Draws one line with the words for sending, an icon and the name of the target. The name is that
 * of the thread if there is one, otherwise that of the room. For screen readers the row is a
 * single heading, with a label joined from both texts.
 */
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { getMessageById } from '@/database/lookups/messages';
import { activeDatabase } from '@/database/manager';
import { getRoomTitle, isGroupChat } from '@/helpers/rooms';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { useAnswer } from '@/lib/react/useAnswer';
import { makeThreadName } from '@/services/messages/threads/makeThreadName';
import { SubscriptionType } from '@/store/enums';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { KnownRoom } from '@/views/roomInfo/params';

/** Says where it all goes. */
export function ShareHeader({ room, tmid }: { room: KnownRoom; tmid?: string }) {
	const { colors } = useTheme();
	// The thread's message is looked up asynchronously, so the room's title stands here until it
	// has come, and stays if no name can be made from it.
	const title = useThreadName(tmid) || getRoomTitle(room);
	const color = { color: colors.fontTitlesLabels };
	return (
		<View accessible role='heading' aria-label={joinTexts('words', i18n.t('Sending_to'), title)} style={styles.row}>
			<Text numberOfLines={1} style={[styles.text, color]}>
				{i18n.t('Sending_to')}
			</Text>
			<CustomIcon name={iconOf(room, tmid)} size={16} />
			<Text numberOfLines={1} style={[styles.title, color]}>
				{title}
			</Text>
		</View>
	);
}

function useThreadName(tmid?: string): string | undefined {
	// Without a tmid the database isn't asked and the result stays undefined. A changed tmid
	// starts a new lookup.
	const message = useAnswer(() => tmid && getMessageById(tmid, null, activeDatabase()), [tmid]);
	return (message && makeThreadName(message)) ?? undefined;
}

/**
 * The order matters, since a thread or a discussion also belongs to a room with a type of its own.
 * A tmid in a public channel gives 'threads', not 'channel-public'. Whatever matches nothing above
 * ends as 'channel-private'.
 */
function iconOf(room: KnownRoom, tmid?: string): IconName {
	if (tmid) return 'threads';
	if (room.prid) return 'discussions';
	if (room.t === SubscriptionType.CHANNEL) return 'channel-public';
	if (room.t === SubscriptionType.OMNICHANNEL) return 'omnichannel';
	if (room.t === SubscriptionType.DIRECT) return isGroupChat(room) ? 'team' : 'mention';
	return 'channel-private';
}

const styles = StyleSheet.create({
	row: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 4, marginVertical: 10 },
	text: { ...sharedStyles.textRegular, fontSize: 16, lineHeight: 24 },
	title: { ...sharedStyles.textSemibold, flex: 1, fontSize: 16, lineHeight: 24 }
});
