import { type DependencyList, useEffect, useState } from 'react';
import log from '@/lib/log';
import { isRefusal } from '@/store/callFailure';
import type { ConnectedWorkspace } from './connectedWorkspace';
import { useWorkspace } from './useWorkspace';

/**
 * As `useAnswer`, for what only the workspace knows: an outage may swallow the answer, so it is asked again after each login
 * and after a failure.
 */
export function useCaughtUp<Answer>(
	ask: (workspace: ConnectedWorkspace) => Promise<Answer> | false | '' | null | undefined,
	dependencies: DependencyList
): Answer | undefined {
	const workspace = useWorkspace();
	const [answer, setAnswer] = useState<Answer>();
	// biome-ignore lint/correctness/useExhaustiveDependencies: the linter asks the callers for theirs.
	useEffect(
		() =>
			workspace.catchUps.follow(async signal => {
				try {
					const asked = ask(workspace);
					if (!asked) return;
					const found = await asked;
					if (!signal.aborted) setAnswer(() => found);
				} catch (error) {
					if (!isRefusal(error)) throw error;
					log(error);
				}
			}),
		[workspace, ...dependencies]
	);
	return answer;
}
