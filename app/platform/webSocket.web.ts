/** No page may add headers to the upgrade: the browser sends its own name, and the credentials it knows itself. */
export function openWebSocket(address: string, _headers: Readonly<Record<string, string>>): WebSocket {
	return new WebSocket(address);
}
