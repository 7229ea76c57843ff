/*
 * Shows a line with the name of the thread above a reply, with an icon in the avatar column and an
 * arrow at the end. The name comes from the message itself or, where that has none, from a fetch
 * through the room.
 */
import { View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { MarkdownPreview } from '@/containers/markdown';
import { useFetchThreadName } from '@/containers/room/roomStore';
import i18n from '@/i18n';
import { useAnswer } from '@/lib/react/useAnswer';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useTheme } from '@/theme/ThemeContext';
import { useIsEncrypted, useRepliedThreadData } from '../messageStore';
import styles from '../styles';
import { AvatarContainer } from './AvatarContainer';

const SIZE = 20;

/** Names the thread that a run of replies in the room belongs to. */
export function RepliedThread({ isHeader }: { isHeader: boolean }) {
	const { colors } = useTheme();
	const { tmid } = useRepliedThreadData();
	// Called before the return below because it uses hooks, so the name is looked up for replies
	// that are no header too.
	const name = useThreadName();
	// Until a fetched name arrives, nothing is drawn.
	if (!tmid || !isHeader || !name) return null;
	return (
		<View style={styles.repliedThread} testID={`message-thread-replied-on-${name}`}>
			<AvatarContainer>
				<CustomIcon name='threads' size={SIZE} color={colors.fontInfo} />
			</AvatarContainer>
			<MarkdownPreview msg={name} style={[styles.repliedThreadName, { color: colors.fontInfo }]} />
			<View style={styles.repliedThreadDisclosure}>
				<CustomIcon
					name={isLayoutRTL() ? 'chevron-left' : 'chevron-right'}
					size={SIZE}
					color={colors.fontSecondaryInfo}
				/>
			</View>
		</View>
	);
}

/** Replies come without the title of their thread when its first message was not there yet. */
function useThreadName(): string | null | undefined {
	const { tmid, tmsg, id } = useRepliedThreadData();
	const isEncrypted = useIsEncrypted();
	const fetchThreadName = useFetchThreadName();
	// For an encrypted message tmsg is not used. The label takes its place and counts as known, so
	// nothing is fetched.
	const known = isEncrypted ? i18n.t('Encrypted_message') : tmsg;
	// Asks only if there is no name yet and tmid is set.
	const fetched = useAnswer(() => !known && tmid && fetchThreadName?.(tmid, id), [known, tmid, id, fetchThreadName]);
	return known || fetched;
}
