/** WebSockets as React Native's WebSocketModule.kt has them. It tells of each by events that bear the socket's number. */
const { require: node } = global.__node;
const { DeviceEventEmitter, NativeModules } = require('react-native');
const WebSocket = node('ws');
const sockets = new Map();

const tell = (event, body) => DeviceEventEmitter.emit(event, body);

Object.assign(NativeModules.WebSocketModule, {
	connect(url, protocols, options, id) {
		const socket = new WebSocket(url, protocols ?? [], {
			headers: { origin: new URL(url).origin, ...options?.headers }
		});
		socket.on('open', () => {
			// A socket is entered only once it is open. Until then `send` and `ping` find nothing
			// under the number and drop what they are given.
			sockets.set(id, socket);
			tell('websocketOpen', { id, protocol: socket.protocol });
		});
		// Events carry text, so bytes travel as base64, and `type` tells the receiver which of the
		// two it has.
		socket.on('message', (data, isBinary) =>
			tell('websocketMessage', {
				id,
				type: isBinary ? 'binary' : 'text',
				data: data.toString(isBinary ? 'base64' : 'utf8')
			})
		);
		socket.on('error', ({ message }) => {
			// `ws` emits "close" after "error", too. The mark keeps the handler below from telling
			// of the same end twice.
			socket.failed = true;
			tell('websocketFailed', { id, message });
		});
		socket.on('close', (code, reason) => {
			// 1006 means that the connection broke off without a closing handshake, which is told
			// as a failure. A proper end, such as 1000, is told with its code and reason.
			if (code === 1006 && !socket.failed) tell('websocketFailed', { id, message: 'Socket closed' });
			else if (!socket.failed) tell('websocketClosed', { id, code, reason: reason.toString() });
		});
	},
	send: (message, id) => sockets.get(id)?.send(message),
	ping: id => sockets.get(id)?.send(Buffer.alloc(0)),
	close(code, reason, id) {
		sockets.get(id)?.close(code, reason);
		sockets.delete(id);
	}
});
