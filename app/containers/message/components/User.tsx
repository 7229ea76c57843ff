/*
 * Draws the line with the author above the first message of a group, or only the name inside the
 * text of a system message. User picks the form, and both forms take the title from useTitle and
 * the press from useAuthorPress. The full line adds the time and the state icons.
 */
import { memo } from 'react';
import { type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';
import { messageHaveAuthorName } from '@/helpers/messageText';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { Box } from '@/platform/elements/Box';
import { PressableText } from '@/platform/elements/PressableText';
import { Words } from '@/platform/elements/Words';
import { ink } from '@/theme/ink';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { startsGroup } from '../grouping';
import { useInRow } from '../messageStore';
import { MessageActionTouchable } from './MessageActionTouchable';
import { MessageTime } from './MessageTime';
import { RightIcons } from './RightIcons';
import { useAuthorPress } from './useAuthorPress';
import { useIsTimeBelow } from './useIsTimeBelow';

/** Who has written a message, and when. A message that continues a group has no such line. */
export const User = memo(({ style }: { style?: StyleProp<ViewStyle> }) => {
	// Gives false for a message that continues a group, otherwise the form to draw.
	const form = useInRow(
		(item, room, row) => startsGroup(item, room, row) && (messageHaveAuthorName(item.t) ? 'inline' : 'line')
	);
	if (!form) return null;
	return form === 'inline' ? <InlineUser /> : <UserLine style={style} />;
});
User.displayName = 'User';

/** Within the text of a system message. */
function InlineUser() {
	const { colors } = useTheme();
	const onPress = useAuthorPress();
	const { title } = useTitle();
	const style = [styles.inlineName, { color: colors.fontTitlesLabels }];
	return onPress ? (
		<PressableText style={style} onPress={onPress}>
			{title}
		</PressableText>
	) : (
		<Text style={style}>{title}</Text>
	);
}

function UserLine({ style }: { style?: StyleProp<ViewStyle> }) {
	const { colors } = useTheme();
	// When the time stands below, it is left out of this line, so it isn't shown twice.
	const isTimeBelow = useIsTimeBelow();
	const onPress = useAuthorPress();
	const { name, title } = useTitle();
	const nameStyle = [styles.name, ink(colors.fontTitlesLabels)];
	// Shared by both wrappers below, so layout and test id are the same whether or not the author
	// can be pressed.
	const author = { style: styles.author, testID: `username-header-${name}` };
	const content = (
		<>
			{typeof title === 'string' ? (
				<Words style={nameStyle} numberOfLines={1}>
					{title}
				</Words>
			) : (
				<Text style={nameStyle} numberOfLines={1}>
					{title}
				</Text>
			)}
			{!isTimeBelow && <MessageTime />}
		</>
	);
	// The icons stand outside the author's button, since some of them are buttons themselves.
	return (
		<Box style={[styles.line, style]}>
			{onPress ? (
				<MessageActionTouchable {...author} onPress={onPress}>
					{content}
				</MessageActionTouchable>
			) : (
				<Box {...author}>{content}</Box>
			)}
			<RightIcons />
		</Box>
	);
}

/** An integration may write under an alias; the account stands beside it. */
function useTitle() {
	const { colors } = useTheme();
	// The real name is used only if the room wants it and the author has one; an empty one falls
	// back to the username.
	const { name = '', alias } = useInRow(({ u, alias }, { useRealName }) => ({
		name: (useRealName && u?.name) || u?.username,
		alias
	}));
	const account = beginningOf(name, LONGEST_LINE);
	const title = alias ? (
		<>
			{beginningOf(alias, LONGEST_LINE)}
			<Text style={[styles.account, { color: colors.fontSecondaryInfo }]}>{` @${account}`}</Text>
		</>
	) : (
		account
	);
	// `name` stays the account even under an alias, so the test id in UserLine doesn't change with
	// it.
	return { name: account, title };
}

const styles = StyleSheet.create({
	line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
	author: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: 10 },
	name: { ...sharedStyles.textSemibold, fontSize: 16, lineHeight: 22, flexShrink: 1 },
	inlineName: { ...sharedStyles.textMedium, fontSize: 16 },
	account: { ...sharedStyles.textRegular, fontSize: 14 }
});
