/** Counts what is drawn again. React reports its work to developer tools, and these pages have such a tool. */
import type { Page } from '@playwright/test';
import type { RoomToOpen } from './openRoom';
import type { Lab } from './pages';
import type { Figure } from './report';

/**
 * Source for the page, to run before React does. What is drawn counts for the innermost element around it that has this
 * attribute, by the attribute's value.
 */
export const redrawTool = (attribute: string) => `{
	const PERFORMED_WORK = 1;
	const redrawn = new Set();
	const look = (fiber, row) => {
		const before = fiber.alternate;
		// Drawn for the first time.
		if (!before) return;
		if (row && typeof fiber.type === 'function' && fiber.flags & PERFORMED_WORK) redrawn.add(row);
		if (fiber.child === before.child) return;
		const inner = fiber.memoizedProps?.['${attribute}'] ?? row;
		for (let child = fiber.child; child; child = child.sibling) look(child, inner);
	};
	globalThis.takeRedrawn = () => {
		const places = [...redrawn];
		redrawn.clear();
		return places;
	};
	globalThis.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
		supportsFiber: true,
		renderers: new Map(),
		inject: () => 1,
		onCommitFiberRoot: (_, root) => look(root.current),
		onPostCommitFiberRoot() {},
		onCommitFiberUnmount() {}
	};
}`;

/** What a keystroke and a new message have the list draw again. */
export async function measureRedraws(lab: Lab, { workspace, profile, row, newest }: RoomToOpen): Promise<Figure[]> {
	await profile.addInitScript(redrawTool('data-row'));
	const client = await lab.openClient(profile);
	await client.locator(row).click();
	await client.locator(newest).waitFor();
	const field = client.getByTestId('message-composer-input');
	await field.click();
	await settled(client);

	await field.pressSequentially('A few words for @b', { delay: 30 });
	const typing = await settled(client);

	workspace.say('bob', 'garden', 'Something new');
	await client.getByText('Something new').waitFor();
	const receiving = await farFromNewest(client, await settled(client));

	const latency = workspace.traffic.latency;
	// So that the message is seen waiting before it has been sent.
	workspace.traffic.latency = 300;
	await client.getByTestId('message-composer-send').click();
	await client.getByText('A few words').waitFor();
	const sending = await farFromNewest(client, await settled(client));
	workspace.traffic.latency = latency;
	await client.close();
	return [
		figure('Rows redrawn by typing', typing),
		figure('Rows not beside it redrawn by a new message', receiving),
		figure('Rows not beside it redrawn by sending one', sending)
	];
}

const figure = (what: string, rows: readonly string[]): Figure => ({
	what,
	client: rows.length ? rows.join(' ') : 'none',
	bare: 'none',
	ratio: rows.length,
	limit: 0
});

/** Waits until the page has come to rest. Resolves with the places redrawn since the last time. */
export async function settled(client: Page): Promise<string[]> {
	await client.waitForTimeout(1500);
	return client.evaluate('globalThis.takeRedrawn()');
}

/** Leaves out the newest message and the one before it. */
async function farFromNewest(client: Page, rows: readonly string[]): Promise<string[]> {
	const all = await client.locator('[data-row]').evaluateAll(boxes => boxes.map(box => box.getAttribute('data-row')));
	const near = all.slice(-2);
	return rows.filter(row => !near.includes(row));
}
