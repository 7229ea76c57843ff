import { createServer } from 'node:net';

/** The port that an environment variable names, or the usual one. */
export function portFrom(variable: string, usual: number): number {
	const text = process.env[variable];
	if (!text) return usual;
	const port = Number(text);
	if (!Number.isInteger(port) || port < 0 || port > 65535) {
		throw new Error(`${variable} is "${text}", which is no port number.`);
	}
	return port;
}

/** Makes sure that a port is free, and says how to choose another one when it isn't. */
export function requireFreePort(port: number, variable: string, command: string): Promise<void> {
	return new Promise((free, fail) => {
		const probe = createServer();
		probe.once('error', (error: NodeJS.ErrnoException) =>
			fail(
				error.code === 'EADDRINUSE'
					? new Error(`Port ${port} is in use. Choose another one: ${variable}=${port + 1} ${command}`)
					: error
			)
		);
		probe.listen(port, () => probe.close(() => free()));
	});
}
