/*
 * Draws one mention within a text, going by what the Markdown context holds about the message.
 * `all` and `here` are settled first; any other name is looked up among the users and teams that
 * were found for the message. Somebody found can be pressed if the context offers a way to their
 * details, while a team is only coloured.
 */
import { memo } from 'react';
import { Text } from 'react-native';
import { useUserPreferences } from '@/database/useUserPreferences';
import { events, logEvent } from '@/lib/log';
import { USER_MENTIONS_PREFERENCES_KEY } from '@/lib/storageKeys';
import { PressableText } from '@/platform/elements/PressableText';
import { useTheme } from '@/theme/ThemeContext';
import { type MentionedUser, useMarkdownContext } from '../MarkdownContext';
import styles from '../styles';

/** Somebody's name in a text. It stands out when the workspace knows who is meant. */
export const AtMention = memo(({ mention }: { mention: string }) => {
	const { colors } = useTheme();
	const { mentions, username, useRealName, navToRoomInfo, textStyle } = useMarkdownContext();
	const [isSignShown] = useUserPreferences(USER_MENTIONS_PREFERENCES_KEY, false);
	const sign = isSignShown ? '@' : '';

	if (mention === 'all' || mention === 'here') {
		return <Text style={[styles.mention, textStyle, { color: colors.statusFontService }]}>{sign + mention}</Text>;
	}

	const user = findMentioned(mention, mentions ?? []);
	// The sign stays here even if the preference hides it, because without it the author's own
	// words would be changed.
	if (!user) return <Text style={[styles.text, textStyle, { color: colors.fontDefault }]}>{`@${mention}`}</Text>;

	const itsMe = mention === username;
	// The colour comes last: a text style from around, such as a heading's, may change the size
	// but not the colour that marks a mention.
	const style = [styles.mention, textStyle, { color: itsMe ? colors.statusFontDanger : colors.statusFontWarning }];
	// Not every workspace tells the type.
	const name = (user.type === 'user' ? (useRealName && user.name) || user.username : user.name) || mention;
	if (user.type === 'team' || !navToRoomInfo) return <Text style={style}>{sign + name}</Text>;

	const showUser = () => {
		logEvent(events.ROOM_MENTION_GO_USER_INFO);
		navToRoomInfo({ t: 'd', rid: user._id, itsMe });
	};
	return (
		<PressableText style={style} onPress={showUser}>
			{sign + name}
		</PressableText>
	);
});
AtMention.displayName = 'AtMention';

/** User names go first: anybody may take another's user name as their display name. */
const findMentioned = (mention: string, users: readonly MentionedUser[]): MentionedUser | undefined =>
	mention
		? (users.find(({ username }) => username === mention) ?? users.find(({ name }) => name === mention))
		: undefined;
