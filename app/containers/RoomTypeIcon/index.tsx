import { memo } from 'react';
import { type ImageStyle, type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { OmnichannelRoomIcon } from '@/containers/OmnichannelRoomIcon';
import { StatusContainer } from '@/containers/Status';
import type { AccessAttribute, RoomSource } from '@/database/models/values';
import { SubscriptionType } from '@/store/enums';
import { useTheme } from '@/theme/ThemeContext';

interface RoomTypeIconProps {
	/** The room's type letter, or "discussion" for a room that belongs to another one. */
	type?: string | null;
	/** The other person of a direct message. */
	userId?: string | null;
	isGroupChat?: boolean;
	/** The presence of a customer, or that of the other person when it is known already. */
	status?: string;
	/** The room is the main one of a team. */
	teamMain?: boolean | null;
	size?: number;
	sourceType?: RoomSource | null;
	/** Attributes that people must have to be members. */
	abacAttributes?: readonly AccessAttribute[] | null;
	style?: StyleProp<TextStyle & ImageStyle>;
}

/** Stands before a room's name: its kind, or for a direct message the other person's presence. */
export const RoomTypeIcon = memo((props: RoomTypeIconProps) => {
	const { type, userId, isGroupChat, status, size = 16, sourceType } = props;
	const { colors } = useTheme();
	const style = [styles.icon, props.style];
	if (!type) return null;
	if (type === SubscriptionType.DIRECT && !isGroupChat && userId) {
		return <StatusContainer id={userId} status={status} size={size} style={style} />;
	}
	if (type === SubscriptionType.OMNICHANNEL) {
		return <OmnichannelRoomIcon status={status} sourceType={sourceType} size={size} style={style} />;
	}
	return <CustomIcon name={glyphFor(props)} size={size} color={colors.fontTitlesLabels} style={style} />;
});
RoomTypeIcon.displayName = 'RoomTypeIcon';

function glyphFor({ type, isGroupChat, teamMain, abacAttributes }: RoomTypeIconProps): IconName {
	if (abacAttributes?.length) return teamMain ? 'team-shield' : 'hash-shield';
	if (teamMain) return type === SubscriptionType.GROUP ? 'teams-private' : 'teams';
	if (type === 'discussion') return 'discussions';
	if (type === SubscriptionType.CHANNEL) return 'channel-public';
	return type === SubscriptionType.DIRECT && isGroupChat ? 'message' : 'channel-private';
}

const styles = StyleSheet.create({ icon: { marginEnd: 4 } });
