/*
 * Heads the screen with the room's avatar, its title and a line of detail, and opens the room's
 * info when pressed. A direct message that isn't a group is drawn as a person, with username and
 * presence, and another room with a type icon and its topic. The content is built once and then
 * put into a touchable or a plain view, depending on whether there is an info screen to open.
 */
import { StyleSheet, Text, View } from 'react-native';
import { shallowEqual } from 'react-redux';
import Avatar from '@/containers/Avatar';
import * as List from '@/containers/List';
import { MarkdownPreview } from '@/containers/markdown';
import { RoomTypeIcon } from '@/containers/RoomTypeIcon';
import { StatusRows } from '@/containers/Status';
import { Touch } from '@/containers/Touch';
import { getRoomAvatar, getRoomTitle } from '@/helpers/rooms';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import type { UserInfo } from '@/server/calls/users';
import { useAppSelector } from '@/store/useAppSelector';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { RoomDetails } from './useRoomDetails';

/** Which room it is, or whose direct message, and the way to what is known of it. */
export function RoomRow({ room, isGroup, peerId, member }: RoomDetails & { member?: Partial<UserInfo> }) {
	const { colors } = useTheme();
	const { fontScale, isLargeFontScale } = useResponsiveLayout();
	const openInfo = useOpenScreen('RoomInfoView');
	// A group can have type 'd' as well, so the type alone doesn't tell that the room stands for
	// one person.
	const isPerson = room.t === 'd' && !isGroup;
	// Decides on both the press and the chevron, so that the row doesn't look as if it led
	// somewhere when it doesn't.
	const canOpen = !!openInfo && !isGroup;
	const { rid, t } = room;
	const press = () => {
		logEvent(events.RA_GO_ROOMINFO);
		// The optional call is for the type checker: press is only attached when canOpen holds,
		// and that includes openInfo.
		openInfo?.({ rid, t, room, member, fromRid: rid });
	};

	// The avatar grows with the font, so a fontScale of 1.5 gives a size of 75. Large fonts also
	// let the title run over three lines, where one line would cut it off early. A person's title
	// is fname if that is set and getRoomTitle otherwise. The chevron is turned by 180 degrees in
	// a right-to-left layout, to point the way the screen leads.
	const content = (
		<View testID='room-actions-info' style={styles.row}>
			<Avatar text={getRoomAvatar(room)} type={t} rid={rid} size={50 * fontScale} accessible={false} />
			<View style={styles.texts}>
				<View style={styles.title}>
					{!isPerson && (
						<RoomTypeIcon
							type={room.prid ? 'discussion' : t}
							isGroupChat={isGroup}
							teamMain={room.teamMain}
							status={room.visitor?.status}
							sourceType={room.source}
							abacAttributes={room.abacAttributes}
						/>
					)}
					<Text numberOfLines={isLargeFontScale ? 3 : 1} style={[styles.name, { color: colors.fontTitlesLabels }]}>
						{(isPerson && room.fname) || getRoomTitle(room)}
					</Text>
				</View>
				<MarkdownPreview
					msg={isPerson ? `@${room.name ?? ''}` : (room.topic ?? '')}
					style={[styles.details, { color: colors.fontSecondaryInfo }]}
				/>
				{isPerson && peerId && <PeerStatus userId={peerId} />}
			</View>
			{canOpen && <List.Icon name='chevron-right' style={isLayoutRTL() && styles.mirrored} />}
		</View>
	);
	return (
		<List.Section>
			<List.Separator />
			{canOpen ? (
				<Touch
					onPress={press}
					accessibilityLabel={i18n.t('Room_Info')}
					accessibilityRole='button'
					style={{ backgroundColor: colors.surfaceRoom }}
				>
					{content}
				</Touch>
			) : (
				<View style={{ backgroundColor: colors.surfaceRoom }}>{content}</View>
			)}
			<List.Separator />
		</List.Section>
	);
}

/**
 * Being a component of its own, it reads the store only when there is a peer, and a change of
 * their presence renders these lines anew and not the whole row.
 */
function PeerStatus({ userId }: { userId: string }) {
	const { colors } = useTheme();
	// There may be no entry for this user. Spreading undefined below adds no props, and userId is
	// passed in any case. With shallowEqual, a new object with the same fields causes no render.
	const presence = useAppSelector(({ activeUsers }) => activeUsers[userId], shallowEqual);
	const textStyle = [styles.details, { color: colors.fontSecondaryInfo }];
	return (
		<StatusRows
			{...presence}
			userId={userId}
			statusTextColor={colors.fontSecondaryInfo}
			fontSecondaryInfo={colors.fontSecondaryInfo}
			textStyle={styles.details}
			secondaryTextStyle={styles.details}
			renderStatusText={text => <MarkdownPreview msg={text} style={textStyle} />}
		/>
	);
}

const styles = StyleSheet.create({
	row: {
		flexDirection: 'row',
		alignItems: 'center',
		gap: 12,
		paddingHorizontal: List.PADDING_HORIZONTAL,
		paddingVertical: 12
	},
	texts: { flex: 1 },
	title: { flexDirection: 'row', alignItems: 'center' },
	name: { ...sharedStyles.textMedium, fontSize: 16, flexShrink: 1 },
	details: { ...sharedStyles.textRegular, fontSize: 14, flexShrink: 1 },
	mirrored: { transform: [{ rotate: '180deg' }] }
});
