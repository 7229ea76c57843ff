interface VideoConf {
	/** A conference may be started in the room. */
	readonly callEnabled: boolean;
	/** The button shows, but the user can't start one here at the moment. */
	readonly disabledTooltip: boolean;
	/** Opens the sheet in which a conference begins. */
	showInitCallActionSheet(): void;
}

/** This build starts no conferences, whatever the workspace allows. */
const NO_CONFERENCES: VideoConf = { callEnabled: false, disabledTooltip: false, showInitCallActionSheet() {} };

/** Starting a video conference in a room. */
export const useVideoConf = (_rid: string): VideoConf => NO_CONFERENCES;
