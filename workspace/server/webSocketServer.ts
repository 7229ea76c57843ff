import type * as ws from 'ws';

/**
 * Unit tests run the workspace inside a page-like environment, where a plain import of `ws` gives its
 * browser build, which has no server. Node's own loader always gives the real one.
 */
const { WebSocketServer, WebSocket }: typeof ws = process.getBuiltinModule('node:module').createRequire(__filename)(
	'ws'
);

export { WebSocket, WebSocketServer };
