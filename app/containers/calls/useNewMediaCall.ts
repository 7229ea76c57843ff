interface NewMediaCall {
	/** The user may place voice calls. */
	readonly hasMediaCallPermission: boolean;
	readonly isInActiveCall: boolean;
	/** Opens the sheet in which a call begins, with the other person of the room's direct message chosen already. */
	openNewMediaCall(): void;
	/** Calls the other person at once; where there is none the sheet opens. */
	startCallImmediate(): void;
}

/** This build places no voice calls, whatever the workspace allows. */
const NO_CALLS: NewMediaCall = {
	hasMediaCallPermission: false,
	isInActiveCall: false,
	openNewMediaCall() {},
	startCallImmediate() {}
};

/** Calling somebody from a room. */
export const useNewMediaCall = (_rid: string): NewMediaCall => NO_CALLS;
