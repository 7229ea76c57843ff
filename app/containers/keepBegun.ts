import { keepLayout } from '@/lib/navigation/layouts';
import { guardForm } from '@/lib/navigation/leaveGuard';
import { currentWorkspace } from '@/server/connectedWorkspace';

/**
 * For what has begun on a screen and would be lost with it, though the screen itself may be left without a question: until
 * the returned function is called, a tablet may be turned, and whatever takes all screens away asks first.
 */
export function keepBegun(isUnsaved = () => true, words?: () => string): () => void {
	const workspace = currentWorkspace();
	let isWanted = true;
	const ends = [
		keepLayout(),
		guardForm({
			// Whoever signs out is asked nothing.
			isUnsaved: () => isWanted && currentWorkspace() === workspace && isUnsaved(),
			letGo: () => {
				isWanted = false;
			},
			words
		})
	];
	return () => {
		for (const end of ends) end();
	};
}
