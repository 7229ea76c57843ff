/**
 * No page may add headers to the upgrade: the browser sends its own name. Credentials it takes from the address, and
 * sends them as soon as the server asks for them.
 */
export function openWebSocket(address: string, headers: Readonly<Record<string, string>>): WebSocket {
	return new WebSocket(withCredentials(address, headers.Authorization));
}

function withCredentials(address: string, authorization = ''): string {
	const [, encoded] = /^Basic (.+)$/.exec(authorization) ?? [];
	if (!encoded) return address;
	const bytes = Uint8Array.from(atob(encoded), letter => letter.charCodeAt(0));
	const [, name = '', password = ''] = /^([^:]*):(.*)$/s.exec(new TextDecoder().decode(bytes)) ?? [];
	const url = new URL(address);
	url.username = encodeURIComponent(name);
	url.password = encodeURIComponent(password);
	return url.href;
}
