/** The headers that all requests bear. They change while the app runs, so they are read anew for each request. */

export type HeaderFields = Readonly<Record<string, string>>;

export const settings = {
	/** For every server, with requests and WebSocket upgrades alike. May be replaced as a whole at any time. */
	customHeaders: {} as HeaderFields,
	/** The headers that only the server at this address may see. */
	headersFor: (_address: string): HeaderFields => ({})
};

export const requestHeaders = (address: string): HeaderFields => ({
	...settings.customHeaders,
	...settings.headersFor(address)
});
