/*
 * Draws the mark of a customer's chat in the colour of the customer's presence. For a chat from an
 * app it tries the picture that the workspace serves, and shows a glyph until that picture has
 * loaded, or for good if it fails. Other sources get a glyph straight away.
 */
import { useState } from 'react';
import { Image, type ImageStyle, type StyleProp, type TextStyle } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import type { RoomSource } from '@/database/models/values';
import { usePictureSource } from '@/platform/elements/pictureSource';
import { useAppSelector } from '@/store/useAppSelector';
import { useUserStatusColor } from '@/theme/useUserStatusColor';

interface OmnichannelRoomIconProps {
	size: number;
	/** The way by which the customer's chat came in. */
	sourceType?: RoomSource | null;
	/** The customer's presence. */
	status?: string;
	/**
	 * Applies to the picture and the glyph alike, hence the type that fits both.
	 */
	style?: StyleProp<TextStyle & ImageStyle>;
}

/** Marks a customer's chat by where it came from. Chats of an installed app bear that app's own picture. */
export function OmnichannelRoomIcon({ size, sourceType, status = 'offline', style }: OmnichannelRoomIconProps) {
	const color = useUserStatusColor(status);
	const pictureAddress = usePictureSource(usePictureAddress(sourceType));
	const [failed, setFailed] = useState(false);
	// Holds the address that has loaded, not just a yes. When the address changes from one picture
	// to another, the two no longer match, and the glyph returns until the new picture is there.
	const [loaded, setLoaded] = useState<string>();
	const showsPicture = pictureAddress && !failed;
	return (
		<>
			{showsPicture && (
				<Image
					source={{ uri: pictureAddress }}
					tintColor={color}
					style={[{ width: size, height: size }, style]}
					onLoad={() => setLoaded(pictureAddress)}
					onError={() => setFailed(true)}
				/>
			)}
			{!(showsPicture && loaded === pictureAddress) && (
				<CustomIcon name={glyphFor(sourceType)} size={size} color={color} style={style} />
			)}
		</>
	);
}

/**
 * Gives undefined, and thereby the glyph, without a connection, for a source other than an app, or
 * when the app's id or icon name is missing.
 */
function usePictureAddress(source: RoomSource | null | undefined): string | undefined {
	const server = useAppSelector(state => state.server.server);
	const connected = useAppSelector(state => state.meteor.connected);
	if (!connected || source?.type !== 'app' || !source.id || !source.sidebarIcon) return undefined;
	return `${server}/api/apps/public/${source.id}/get-sidebar-icon?icon=${source.sidebarIcon}`;
}

/**
 * An app's chat ends in the default too, which is what shows while its picture is loading or can't
 * be had. So does a chat without a source.
 */
function glyphFor(source: RoomSource | null | undefined): IconName {
	switch (source?.type) {
		case 'widget':
			return 'livechat-monochromatic';
		case 'email':
			return 'mail';
		case 'sms':
			return 'sms';
		default:
			return 'omnichannel';
	}
}
