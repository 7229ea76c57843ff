/** What the workspace's answers have in common. */
export interface Reply {
	readonly success: boolean;
}

/** REST sends times as texts, the realtime connection as dates. */
export type ServerTime = Date | string | number;
