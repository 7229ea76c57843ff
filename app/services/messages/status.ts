/** How far a message has come on its way to the server. */
export const messagesStatus = {
	SENT: 0,
	/** Written here and not yet confirmed. */
	TEMP: 1,
	/** Not delivered; the user can send it again. */
	ERROR: 2
} as const;
