import { memo } from 'react';
import { useThreadPosition } from '../grouping';
import { useIsInfoMessage, useMessageIgnored } from '../messageStore';
import { CompactMessage } from './CompactMessage';
import { FullMessage } from './FullMessage';

export const Message = memo(({ isPreview }: { isPreview?: boolean }) => {
	const { isThreadReply, isThreadSequential } = useThreadPosition();
	const isInfo = useIsInfoMessage();
	const isIgnored = useMessageIgnored();
	const isCompact = isThreadReply || isThreadSequential || isInfo || isIgnored;
	return isCompact ? <CompactMessage /> : <FullMessage isPreview={isPreview} />;
});
Message.displayName = 'Message';
