import { type ReactNode, useEffect, useState } from 'react';
import type { StoryDecorator } from './storyFile';

interface PreparedProps {
	prepare: () => void;
	children: ReactNode;
}

/**
 * Brings the stores into a state before its content is drawn, and after the story shown until now has gone with all that it
 * left to tidy up.
 */
export function Prepared({ prepare, children }: PreparedProps) {
	const [isReady, setReady] = useState(false);
	useEffect(() => {
		prepare();
		setReady(true);
	}, [prepare]);
	return isReady && children;
}

/**
 * For a story, or for all of a file, that needs the stores in a state of its own. All stores are as at the start before,
 * whatever was shown until then. A file's state comes first, a story's own after it.
 */
export const withState =
	(prepare: () => void): StoryDecorator =>
	Story => (
		<Prepared prepare={prepare}>
			<Story />
		</Prepared>
	);
