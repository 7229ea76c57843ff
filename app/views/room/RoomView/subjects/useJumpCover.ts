import { useEffect, useState } from 'react';
import { sendLoadingEvent } from '@/lib/signals/loadingOverlay';

export type JumpCover = ReturnType<typeof createJumpCover>;

/**
 * Covers the app while the target of a jump is looked for. A tap, the next jump and the end of the screen give the jump
 * up, so whoever carries it out asks the signal after each wait.
 */
export function useJumpCover(): JumpCover {
	const [cover] = useState(createJumpCover);
	useEffect(() => cover.cancelJumpToMessage, [cover]);
	return cover;
}

function createJumpCover() {
	let running: AbortController | undefined;

	function cancelJumpToMessage(): void {
		if (!running) return;
		running.abort();
		running = undefined;
		sendLoadingEvent({ visible: false });
	}

	function startJump(): AbortSignal {
		running?.abort();
		running = new AbortController();
		sendLoadingEvent({ visible: true, onCancel: cancelJumpToMessage });
		return running.signal;
	}

	return { startJump, cancelJumpToMessage };
}
