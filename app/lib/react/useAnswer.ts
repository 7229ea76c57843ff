import { type DependencyList, useEffect, useState } from 'react';
import log from '@/lib/log';

/**
 * The answer to a question that a component asks when it comes up, and again whenever one of the dependencies changes.
 * Nothing until the first one has come, and the last one as long as none follows: one that comes too late or never counts for
 * nothing. Whoever has nothing to ask gives something false.
 */
export function useAnswer<Answer>(
	ask: () => Promise<Answer> | false | '' | null | undefined,
	dependencies: DependencyList
): Answer | undefined {
	const [answer, setAnswer] = useState<Answer>();
	useEffect(
		() => {
			let isWanted = true;
			(ask() || undefined)?.then(found => isWanted && setAnswer(() => found), log);
			return () => {
				isWanted = false;
			};
		},
		// biome-ignore lint/correctness/useExhaustiveDependencies: the linter asks the callers for theirs.
		dependencies
	);
	return answer;
}
