/*
 * Draws the heading of the view: an icon and a title for a room, or the name, user name and status
 * of a person. A person's presence is taken from the store where it is known there, and otherwise
 * from the user that was passed in. Names can be copied by a long press, which a toast confirms.
 */
import { StyleSheet, Text, View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { CollapsibleText } from '@/containers/CollapsibleText';
import { RoomTypeIcon } from '@/containers/RoomTypeIcon';
import { StatusRows } from '@/containers/Status';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { showToast } from '@/lib/signals/toast';
import { copyText } from '@/platform/clipboard';
import { PressableText } from '@/platform/elements/PressableText';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { Subject } from './useSubject';

export const RoomInfoViewTitle = (subject: Pick<Subject, 'isDirect' | 'room' | 'user' | 'userId'>) =>
	subject.isDirect ? <PersonTitle {...subject} /> : <RoomTitle {...subject} />;

/**
 * A discussion is recognised by its `prid`, which takes precedence over the room's type when the
 * icon is chosen.
 */
function RoomTitle({ room }: Pick<Subject, 'room'>) {
	const { colors } = useTheme();
	return (
		<View style={styles.room}>
			<RoomTypeIcon
				type={room.prid ? 'discussion' : room.t}
				teamMain={room.teamMain}
				status={room.visitor?.status}
				sourceType={room.source}
				abacAttributes={room.abacAttributes}
			/>
			<Text role='heading' testID='room-info-view-name' style={[styles.name, { color: colors.fontTitlesLabels }]}>
				{getRoomTitle(room)}
			</Text>
		</View>
	);
}

/** A long press on a name copies it. */
function PersonTitle({ user: { name, username, ...user }, userId = '' }: Pick<Subject, 'user' | 'userId'>) {
	const { colors } = useTheme();
	// The store's entry replaces the user's own status as a whole, not field by field: with only {
	// status: 'online' } there, no status text is shown even if the user has one. `shallowEqual`
	// spares a render when a new entry has the same fields as the last.
	const presence = useAppSelector(({ activeUsers }) => activeUsers[userId], shallowEqual) ?? user;
	const secondary = { color: colors.fontSecondaryInfo };
	const handle = `@${username}`;
	return (
		<View style={styles.person}>
			<PressableText
				role='heading'
				testID='room-info-view-name'
				onLongPress={name ? () => copy(name) : undefined}
				style={[styles.name, { color: colors.fontTitlesLabels }]}
			>
				{name}
			</PressableText>
			{!!username && (
				<PressableText
					testID='room-info-view-username'
					onLongPress={() => copy(username)}
					style={[styles.username, secondary]}
				>
					{handle}
				</PressableText>
			)}
			<StatusRows
				userId={userId}
				status={presence.status}
				statusText={presence.statusText}
				statusExpiresAt={expiryOf(presence)}
				statusTextColor={colors.fontSecondaryInfo}
				fontSecondaryInfo={colors.fontSecondaryInfo}
				textStyle={styles.status}
				secondaryTextStyle={styles.status}
				renderStatusText={text => <CollapsibleText msg={text} linesToTruncate={2} style={[styles.status, secondary]} />}
			/>
		</View>
	);
}

/**
 * Takes a Date, a text such as an ISO time, or milliseconds, and gives a Date in each case. Null,
 * a missing value, an empty text and 0 all mean that the status doesn't expire.
 */
const expiryOf = ({ statusExpiresAt }: { readonly statusExpiresAt?: Date | string | number | null }) =>
	statusExpiresAt ? new Date(statusExpiresAt) : undefined;

async function copy(text: string): Promise<void> {
	// Awaited, so that the toast appears only once the text has been copied; if copying fails,
	// nothing is confirmed.
	await copyText(text);
	showToast(i18n.t('Copied_to_clipboard'));
}

/**
 * `flexShrink` lets a long status text give way and wrap within its row instead of running past
 * the edge.
 */
const styles = StyleSheet.create({
	room: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', paddingTop: 16, paddingHorizontal: 16 },
	person: { alignItems: 'center', paddingTop: 16, paddingHorizontal: 16, gap: 4 },
	name: {
		...sharedStyles.textSemibold,
		...sharedStyles.textAlignCenter,
		...sharedStyles.textThatWraps,
		fontSize: 18
	},
	username: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 14 },
	status: { ...sharedStyles.textRegular, fontSize: 14, flexShrink: 1 }
});
