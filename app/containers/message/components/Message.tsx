/*
 * Chooses the form of a row: compact for a thread reply shown in its room, a system message or a
 * hidden row, and full for the rest. A preview flag has an effect only in the full form.
 */
import { memo } from 'react';
import { useTheme } from '@/theme/ThemeContext';
import { isThreadReplyInRoom } from '../grouping';
import { isInfoMessage } from '../messageItem';
import { isHidden, useInRow } from '../messageStore';
import { CompactMessage } from './CompactMessage';
import { FullMessage } from './FullMessage';

export const Message = memo(({ isPreview }: { isPreview?: boolean }) => {
	const isCompact = useInRow(
		(item, room, row) => isThreadReplyInRoom(item, room) || isInfoMessage(item) || isHidden(row)
	);
	// It comes anew with each language, which all parts of the row follow.
	useTheme();
	return isCompact ? <CompactMessage /> : <FullMessage isPreview={isPreview} />;
});
Message.displayName = 'Message';
