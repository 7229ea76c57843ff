/** The command `npm run workspace`: a demo workspace on its own, until Ctrl-C. */
import { portFrom, requireFreePort } from '../scripts/ports';
import { explainAndExit } from '../scripts/project';
import { describeDemo, startWorkspace } from './startWorkspace';

async function main(): Promise<void> {
	const port = portFrom('WORKSPACE_PORT', 3000);
	await requireFreePort(port, 'WORKSPACE_PORT', 'npm run workspace');
	const workspace = await startWorkspace({ port, identityProvider: true, settings: { E2E_Enable: true } });
	console.log(`Demo workspace:  ${workspace.url}\n\n${describeDemo(workspace)}\n\nCtrl-C ends it.`);

	const end = () => void workspace.close().then(() => process.exit(0));
	// Each signal is handled once: a second Ctrl-C while the workspace is still closing meets no
	// listener and ends the process at once, by Node's default. The first one exits only when
	// close has resolved.
	process.once('SIGINT', end);
	process.once('SIGTERM', end);
}

main().catch(explainAndExit);
