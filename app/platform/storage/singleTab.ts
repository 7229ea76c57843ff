/** On a device there is only one app, so its databases are always free. */
export async function claimTab(): Promise<boolean> {
	return true;
}

export async function waitForTab(): Promise<void> {}

export function takeOver(): void {}

export async function isOtherTabNeeded(): Promise<boolean> {
	return false;
}

export const noteCall = (): (() => void) => () => {};

export async function isOtherTabInCall(): Promise<boolean> {
	return false;
}
