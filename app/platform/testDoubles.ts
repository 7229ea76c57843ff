/**
 * The door for tests. A browser test sets the page global `RUNNING_E2E_TESTS` to "true" before the app
 * loads and then finds `appForTests` in the page; a unit test calls the functions below. Everywhere else
 * nothing is offered and no double is ever taken.
 */
interface TestDoor {
	/** What the app offers to tests, by name. */
	offered: Record<string, unknown>;
	/** Stand-ins for what the platform lacks, by the name of the capability. */
	doubles: Record<string, unknown>;
}

const page = globalThis as typeof globalThis & { RUNNING_E2E_TESTS?: string; appForTests?: TestDoor };

/** Whether a browser test drives the page, which needs time to read what shows only for a moment. */
export function isBrowserTest(): boolean {
	return page.RUNNING_E2E_TESTS === 'true';
}

export function offerToTests(name: string, value: unknown): void {
	const door = openDoor();
	if (door) door.offered[name] = value;
}

/** A double may replace single members of a capability; the caller lays it over its own. */
export function getTestDouble<Capability>(name: string): Partial<Capability> | undefined {
	return openDoor()?.doubles[name] as Partial<Capability> | undefined;
}

export function setTestDouble<Capability>(name: string, double: Partial<Capability> | undefined): void {
	const door = openDoor();
	if (door) door.doubles[name] = double;
}

function openDoor(): TestDoor | undefined {
	if (!isBrowserTest() && process.env.NODE_ENV !== 'test') return undefined;
	page.appForTests ??= { offered: {}, doubles: {} };
	return page.appForTests;
}
