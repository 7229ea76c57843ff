import { memo, type ReactNode, useMemo } from 'react';
import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Emoji } from '@/containers/markdown/components/Emoji';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { type AvatarSource, getAvatarBase, getAvatarURL, isSameOrigin } from '@/lib/avatarUrl';
import { requestHeaders } from '@/server/sdk/settings';

export interface AvatarProps extends AvatarSource {
	/** The name of an emoji that stands for the picture. */
	emoji?: string;
	borderRadius?: number;
	/** `avatar` is the picture's own address, also one on this device. */
	isStatic?: boolean;
	onPress?: () => void;
	accessibilityLabel?: string;
	accessible?: boolean;
	style?: StyleProp<ViewStyle>;
	/** Lies over the picture, such as a presence dot. */
	children?: ReactNode;
}

/** The square picture of a user or a room, all of whose values the caller gives. */
export const Avatar = memo((props: AvatarProps) => {
	const { server, text, avatar, emoji, size = 25, borderRadius = 4, rid } = props;
	const { onPress, accessible = true, style, children } = props;
	if (!server || !(text || avatar || emoji || rid)) return null;

	const label = props.accessibilityLabel ?? i18n.t('Avatar_Photo', { username: text });
	const square = { width: size, height: size, borderRadius };
	const content = emoji ? <EmojiPicture name={emoji} style={square} /> : <Picture {...props} style={square} />;
	return (
		<View
			accessible={accessible}
			accessibilityLabel={onPress ? undefined : label}
			accessibilityRole={accessible && !onPress ? 'image' : undefined}
			style={[square, style]}
			testID='avatar'
		>
			{onPress ? (
				<Touch accessible={accessible} accessibilityLabel={label} onPress={onPress}>
					{content}
				</Touch>
			) : (
				content
			)}
			{children}
		</View>
	);
});
Avatar.displayName = 'Avatar';

interface Square {
	width: number;
	height: number;
	borderRadius: number;
}

function EmojiPicture({ name, style }: { name: string; style: Square }) {
	return (
		<Emoji
			block={{ type: 'EMOJI', value: { type: 'PLAIN_TEXT', value: name }, shortCode: name }}
			isAvatar
			style={style}
		/>
	);
}

function Picture({ style, ...props }: Omit<AvatarProps, 'style'> & { style: Square }) {
	const { type = 'd', text, size, userId, token, avatar, server = '', avatarETag, serverVersion, rid } = props;
	const { blockUnauthenticatedAccess, avatarExternalProviderUrl, roomAvatarExternalProviderUrl, cdnPrefix } = props;
	const { isStatic } = props;

	const source = useMemo(() => {
		if (isStatic) return { uri: avatar };
		const uri = getAvatarURL({
			type,
			text,
			size,
			userId,
			token,
			avatar,
			server,
			avatarETag,
			serverVersion,
			rid,
			blockUnauthenticatedAccess,
			avatarExternalProviderUrl,
			roomAvatarExternalProviderUrl,
			cdnPrefix
		});
		// They may hold a password, which is nobody else's business.
		const isOurs = [server, getAvatarBase({ server, cdnPrefix })].some(base => isSameOrigin(uri, base));
		return isOurs ? { uri, headers: requestHeaders(server) } : { uri };
	}, [
		isStatic,
		type,
		text,
		size,
		userId,
		token,
		avatar,
		server,
		avatarETag,
		serverVersion,
		rid,
		blockUnauthenticatedAccess,
		avatarExternalProviderUrl,
		roomAvatarExternalProviderUrl,
		cdnPrefix
	]);
	return <Image source={source} style={[styles.picture, style]} accessibilityIgnoresInvertColors />;
}

const styles = StyleSheet.create({ picture: { overflow: 'hidden' } });
