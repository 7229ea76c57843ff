import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { messageHaveAuthorName } from '@/helpers/messageText';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { PressableText } from '@/platform/elements/PressableText';
import { useSetting } from '@/store/useSetting';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useMessageGrouping } from '../grouping';
import { useMessageAuthor, useMessageField } from '../messageStore';
import { MessageActionTouchable } from './MessageActionTouchable';
import { MessageTime } from './MessageTime';
import { RightIcons } from './RightIcons';
import { useAuthorPress } from './useAuthorPress';

/** Who has written a message, and when. A message that continues a group has no such line. */
export const User = memo(() => {
	const isHeader = useMessageGrouping();
	const isInline = useMessageField(({ t }) => messageHaveAuthorName(t));
	if (!isHeader) return null;
	return isInline ? <InlineUser /> : <UserLine />;
});
User.displayName = 'User';

/** Within the text of a system message. */
function InlineUser() {
	const { colors } = useTheme();
	const onPress = useAuthorPress();
	const style = [styles.inlineName, { color: colors.fontTitlesLabels }];
	return onPress ? (
		<PressableText style={style} onPress={onPress}>
			<Title />
		</PressableText>
	) : (
		<Text style={style}>
			<Title />
		</Text>
	);
}

function UserLine() {
	const { colors } = useTheme();
	const { isLargeFontScale } = useResponsiveLayout();
	const onPress = useAuthorPress();
	const name = useAuthorName();
	return (
		<View style={styles.line}>
			<MessageActionTouchable
				style={styles.author}
				onPress={onPress}
				disabled={!onPress}
				accessibilityRole={onPress ? 'button' : undefined}
				testID={`username-header-${name}`}
			>
				<Text style={[styles.name, { color: colors.fontTitlesLabels }]} numberOfLines={1}>
					<Title />
				</Text>
				{!isLargeFontScale && <MessageTime />}
			</MessageActionTouchable>
			<RightIcons />
		</View>
	);
}

/** An integration may write under an alias; the account stands beside it. */
function Title() {
	const { colors } = useTheme();
	const { alias } = useMessageAuthor();
	const name = useAuthorName();
	if (!alias) return name;
	return (
		<>
			{beginningOf(alias, LONGEST_LINE)}
			<Text style={[styles.account, { color: colors.fontSecondaryInfo }]}>{` @${name}`}</Text>
		</>
	);
}

function useAuthorName(): string | undefined {
	const showsRealName = useSetting('UI_Use_Real_Name');
	const name = useMessageField(({ u }) => (showsRealName && u?.name) || u?.username);
	return name && beginningOf(name, LONGEST_LINE);
}

const styles = StyleSheet.create({
	line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
	author: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: 10 },
	name: { ...sharedStyles.textSemibold, fontSize: 16, lineHeight: 22, flexShrink: 1 },
	inlineName: { ...sharedStyles.textMedium, fontSize: 16 },
	account: { ...sharedStyles.textRegular, fontSize: 14 }
});
