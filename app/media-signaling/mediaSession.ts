/** Voice calls are switched off: no session is ever started, so there is no call and no hang-up left to send. */

/** The calls that were ended while the workspace couldn't be told. */
export const pendingHangups: ReadonlySet<string> = new Set();

export const mediaSessionStore = {
	getCurrentInstance: (): object | null => null
};

export const mediaSessionInstance = {
	async init(_userId: string): Promise<void> {},
	reset(): void {},
	async drainPendingHangups(): Promise<void> {}
};

export const isInActiveVoipCall = (): boolean => false;
