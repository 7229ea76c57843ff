/*
 * Draws the narrow row: a small avatar beside the content, with a RepliedThread line above them
 * when the row is a reply in a thread. Whether the row starts a group matters only to that line.
 * The quotes and attachments of a pin notice follow its text.
 */
import { StyleSheet, View } from 'react-native';
import { startsGroup, useThreadPosition } from '../grouping';
import { useInRow } from '../messageStore';
import styles from '../styles';
import { Attachments } from './Attachments';
import { Content } from './Content';
import { MessageAccessibleIndex } from './MessageAccessibleIndex';
import { MessageAvatar } from './MessageAvatar';
import { Quote } from './Quote';
import { RepliedThread } from './RepliedThread';

/** The narrow form of a row: system messages, replies of a thread in their room, and what an ignored person wrote. */
export function CompactMessage() {
	const { isThreadReply } = useThreadPosition();
	// Only a pin notice shows what it carries. For the other narrow rows attachments are left out,
	// so an ignored person's pictures don't appear beside the notice.
	const { isHeader, isPinNotice } = useInRow((item, room, row) => ({
		isHeader: startsGroup(item, room, row),
		isPinNotice: item.t === 'message_pinned'
	}));
	return (
		<View style={[styles.container, ownStyles.container]}>
			{isThreadReply && <RepliedThread isHeader={isHeader} />}
			<View style={ownStyles.line}>
				<MessageAvatar small />
				<MessageAccessibleIndex style={styles.messageContent}>
					<Content />
					{isPinNotice && (
						<View style={ownStyles.pinned}>
							<Quote />
							<Attachments />
						</View>
					)}
				</MessageAccessibleIndex>
			</View>
		</View>
	);
}

const ownStyles = StyleSheet.create({
	container: { marginTop: 4 },
	line: { flexDirection: 'row', alignItems: 'center' },
	// A notice leads nowhere.
	pinned: { gap: 4, marginTop: 4, pointerEvents: 'none' }
});
