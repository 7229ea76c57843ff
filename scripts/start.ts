/** The client and a demo workspace to talk to, side by side until Ctrl-C. */
import { describeDemo, startWorkspace } from '../workspace/startWorkspace';
import { buildWeb } from './build-web';
import { portFrom, requireFreePort } from './ports';
import { explainAndExit } from './project';
import { serveWeb } from './serve-web';

async function start(): Promise<void> {
	const clientPort = portFrom('PORT', 8080);
	const workspacePort = portFrom('WORKSPACE_PORT', 3000);
	if (clientPort && clientPort === workspacePort) {
		throw new Error(`PORT and WORKSPACE_PORT are both ${clientPort}. Each needs a port of its own.`);
	}
	// Asked before the build, which takes a while: nobody should wait for it only to hear that a port is taken.
	await requireFreePort(clientPort, 'PORT', 'npm start');
	await requireFreePort(workspacePort, 'WORKSPACE_PORT', 'npm start');

	await buildWeb();
	const client = await serveWeb(clientPort);
	const settings = { E2E_Enable: true };
	const workspace = await startWorkspace({ port: workspacePort, client: client.url, identityProvider: true, settings });
	console.log(
		`\nClient:          ${client.url}\nDemo workspace:  ${workspace.url}\n\n${describeDemo(workspace)}\n\nCtrl-C ends both.`
	);

	const end = () => void Promise.all([client.close(), workspace.close()]).then(() => process.exit(0));
	process.once('SIGINT', end);
	process.once('SIGTERM', end);
}

start().catch(explainAndExit);
