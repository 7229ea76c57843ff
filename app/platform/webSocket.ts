/** React Native's WebSocket sends headers with the upgrade, which the shared type doesn't know. */
type DeviceWebSocket = new (
	address: string,
	protocols: undefined,
	options: { headers: Readonly<Record<string, string>> }
) => WebSocket;

export function openWebSocket(address: string, headers: Readonly<Record<string, string>>): WebSocket {
	return new (WebSocket as unknown as DeviceWebSocket)(address, undefined, { headers });
}
