import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Emoji } from '@/containers/markdown/components/Emoji';
import i18n from '@/i18n';
import { type AvatarSource, getAvatarBase, getAvatarURL, isSameOrigin } from '@/lib/addresses/avatarUrl';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { Box } from '@/platform/elements/Box';
import { Pressable } from '@/platform/elements/Pressable';
import { SmallPicture } from '@/platform/elements/SmallPicture';
import { requestHeaders } from '@/server/sdk/settings';
import { useTheme } from '@/theme/ThemeContext';

export interface AvatarProps extends AvatarSource {
	/** The name of an emoji that stands for the picture. */
	emoji?: string;
	borderRadius?: number;
	/** `avatar` is the picture's own address, also one on this device. */
	isStatic?: boolean;
	/** Of a workspace that isn't in use. */
	isElsewhere?: boolean;
	onPress?: () => void;
	accessibilityLabel?: string;
	accessible?: boolean;
	style?: StyleProp<ViewStyle>;
	/** Lies over the picture, such as a presence dot. */
	children?: ReactNode;
}

/** The square picture of a user or a room, all of whose values the caller gives. */
export const Avatar = memo((props: AvatarProps) => {
	const { emoji, onPress, accessibilityLabel, accessible = true, style, children, ...picture } = props;
	const { server, text, avatar, rid, size = 25, borderRadius = 4 } = picture;
	// It comes anew with each language, which the label follows.
	useTheme();
	if (!server || !(text || avatar || emoji || rid)) return null;

	const label = accessibilityLabel ?? i18n.t('Avatar_Photo', { username: text });
	const square = { width: size, height: size, borderRadius };
	const emojiName = emoji && beginningOf(emoji, LONGEST_LINE);
	const content = emojiName ? (
		<Emoji
			block={{ type: 'EMOJI', value: { type: 'PLAIN_TEXT', value: emojiName }, shortCode: emojiName }}
			isAvatar
			style={square}
		/>
	) : (
		<Picture {...picture} />
	);
	const shared = { accessible, accessibilityLabel: label, style: [square, styles.box, style], testID: 'avatar' };
	return onPress ? (
		<Pressable {...shared} accessibilityRole='button' onPress={onPress}>
			{content}
			{children}
		</Pressable>
	) : (
		<Box {...shared} accessibilityRole={accessible ? 'image' : undefined}>
			{content}
			{children}
		</Box>
	);
});
Avatar.displayName = 'Avatar';

type PictureProps = Pick<AvatarProps, 'isStatic' | 'isElsewhere' | 'borderRadius' | keyof AvatarSource>;

/** Apart from what lies around it, so that only another picture makes another address. */
const Picture = memo(({ isStatic, isElsewhere, borderRadius = 4, type = 'd', ...source }: PictureProps) => {
	const { avatar, size = 25, server = '', cdnPrefix } = source;
	const uri = isStatic ? avatar : getAvatarURL({ type, ...source });
	// The headers may hold a password, which is nobody else's business.
	const headers = () => {
		const isOurs = [server, getAvatarBase({ server, cdnPrefix })].some(base => isSameOrigin(uri ?? '', base));
		return isOurs ? requestHeaders(server) : undefined;
	};
	const look = { width: size, height: size, borderRadius };
	return <SmallPicture uri={uri} headers={headers} mustBeRead={isElsewhere} style={look} />;
});
Picture.displayName = 'Picture';

// The picture keeps its size when the caller adds a padding or a border.
const styles = StyleSheet.create({ box: { boxSizing: 'content-box' } });
