/** The command `npm run workspace`: a demo workspace on its own, until Ctrl-C. */
import { describeDemo, startWorkspace } from './startWorkspace';

async function main(): Promise<void> {
	const port = Number(process.env.WORKSPACE_PORT || 3000);
	if (!Number.isInteger(port) || port < 0 || port > 65535) {
		throw new Error(`WORKSPACE_PORT is "${process.env.WORKSPACE_PORT}", which is no port number.`);
	}
	const workspace = await startWorkspace({ port }).catch((error: NodeJS.ErrnoException) => {
		if (error.code !== 'EADDRINUSE') throw error;
		throw new Error(`Port ${port} is in use. Choose another one: WORKSPACE_PORT=${port + 1} npm run workspace`);
	});
	console.log(`Demo workspace:  ${workspace.url}\n\n${describeDemo(workspace)}\n\nCtrl-C ends it.`);

	const end = () => void workspace.close().then(() => process.exit(0));
	process.once('SIGINT', end);
	process.once('SIGTERM', end);
}

main().catch((error: unknown) => {
	console.error(error instanceof Error ? error.message : error);
	process.exit(1);
});
