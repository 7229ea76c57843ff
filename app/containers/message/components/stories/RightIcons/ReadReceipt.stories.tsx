/*
 * Shows the read receipt for a read message, for an unread one, and in a room where receipts are
 * off.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { ReadReceipt as ReceiptMark } from '../../RightIcons';
import { StoryWrapper } from '../StoryWrapper';

export default { title: 'Message/RightIcons/ReadReceipt' } satisfies StoryGroup;

/**
 * Shared by the first and the last story, so that they differ in the room's setting alone.
 */
const read = { msg: 'Read message', unread: false };

export const ReadReceipt = () => (
	<StoryWrapper room={{ isReadReceiptEnabled: true }} item={read}>
		<ReceiptMark />
	</StoryWrapper>
);

export const ReadReceiptUnread = () => (
	<StoryWrapper room={{ isReadReceiptEnabled: true }} item={{ msg: 'Unread message', unread: true }}>
		<ReceiptMark />
	</StoryWrapper>
);

export const ReadReceiptHidden = () => (
	<StoryWrapper room={{ isReadReceiptEnabled: false }} item={read}>
		<ReceiptMark />
	</StoryWrapper>
);
