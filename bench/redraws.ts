/** Counts which message rows React draws again. It reports its work to developer tools, and this page has such a tool. */
import type { BrowserContext, Page } from '@playwright/test';

/** Source for the page, to run before React loads. */
const TOOL = `{
	const PERFORMED_WORK = 1;
	const redrawn = new Map();
	const note = (fiber, row) => {
		const before = fiber.alternate;
		if (!before) return;
		const drawsItself = typeof fiber.type !== 'string' && fiber.type !== null;
		if (row && drawsItself && fiber.flags & PERFORMED_WORK) redrawn.set(row, (redrawn.get(row) ?? 0) + 1);
		if (fiber.child === before.child) return;
		const inner = fiber.memoizedProps?.['data-row'] ?? row;
		for (let child = fiber.child; child; child = child.sibling) note(child, inner);
	};
	globalThis.takeRedrawnRows = () => {
		const rows = Object.fromEntries(redrawn);
		redrawn.clear();
		return rows;
	};
	globalThis.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
		supportsFiber: true,
		renderers: new Map(),
		inject: () => 1,
		onCommitFiberRoot: (_, root) => note(root.current),
		onPostCommitFiberRoot() {},
		onCommitFiberUnmount() {}
	};
}`;

export const watchRedraws = (profile: BrowserContext): Promise<void> => profile.addInitScript(TOOL);

/** The rows redrawn since the last call, each with the number of its components that were. */
export const takeRedrawnRows = (page: Page): Promise<Record<string, number>> =>
	page.evaluate('globalThis.takeRedrawnRows()');
