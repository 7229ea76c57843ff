/** What the screens of this area are opened with. */

export interface ConferenceParams {
	/** Its address. */
	readonly url: string;
	/** The workspace manages it, and knows it by its id. */
	readonly videoConf?: boolean;
	readonly callId?: string;
	/** The room, on workspaces before 5.0.0. */
	readonly rid?: string;
}

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		CallView: undefined;
		JitsiMeetView: ConferenceParams;
	}
}
