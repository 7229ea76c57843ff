import { connect as connectTo, createServer, type Socket } from 'node:net';
import type { Workspace } from '../startWorkspace';

/** A way to a workspace that fails as real networks do. */
export interface Network {
	/** Where the workspace is found through this network. */
	url: string;
	/** From now on nothing gets through, and nobody is told: every connection stays open and hears nothing. */
	goSilent(): void;
	/** New connections get through again. Those from before are dead, and still nobody says so. */
	comeBack(): void;
	/** Breaks all connections. */
	cut(): void;
	close(): void;
}

/** @param listen Hears all that one connection sends to the workspace, byte for byte. */
export async function openNetwork(workspace: Workspace, listen?: () => (bytes: Buffer) => void): Promise<Network> {
	const ends = new Set<Socket>();
	let isSilent = false;
	const server = createServer(near => {
		ends.add(near);
		near.on('error', () => {}).on('close', () => ends.delete(near));
		if (listen) near.on('data', listen());
		if (isSilent) return;
		const far = connectTo(workspace.port, '127.0.0.1');
		ends.add(far);
		far.on('error', () => {}).on('close', () => ends.delete(far));
		for (const [from, to] of [
			[near, far],
			[far, near]
		] as const) {
			from.pipe(to);
			from.on('close', () => !isCutOff.has(from) && to.destroy());
		}
	});
	const isCutOff = new WeakSet<Socket>();
	await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
	const address = server.address();
	const cut = () => {
		for (const end of ends) end.destroy();
	};
	return {
		url: `http://localhost:${typeof address === 'object' ? address?.port : ''}`,
		goSilent: () => {
			isSilent = true;
			for (const end of ends) {
				isCutOff.add(end);
				end.unpipe();
				// What still arrives is read, so that its sender believes it to be under way.
				end.resume();
			}
		},
		comeBack: () => {
			isSilent = false;
		},
		cut,
		close: () => {
			server.close();
			cut();
		}
	};
}
