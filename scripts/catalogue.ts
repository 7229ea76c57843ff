/** The catalogue of the client's components, and the workspace whose pictures they show, until Ctrl-C. */
import { startCatalogueWorkspace } from '../workspace/startCatalogueWorkspace';
import { buildCatalogue } from './build-web';
import { portFrom, requireFreePort } from './ports';
import { catalogueFolder, explainAndExit } from './project';
import { serveWeb } from './serve-web';

const USUAL_PORT = 3000;

async function showCatalogue(): Promise<void> {
	const port = portFrom('PORT', 8080);
	const workspacePort = portFrom('WORKSPACE_PORT', USUAL_PORT);
	await requireFreePort(port, 'PORT', 'npm run catalogue');
	await requireFreePort(workspacePort, 'WORKSPACE_PORT', 'npm run catalogue');

	const workspace = await startCatalogueWorkspace(workspacePort);
	// Where the stories look for it by themselves, the build is the one that the tests use.
	await buildCatalogue(workspacePort === USUAL_PORT ? {} : { EXPO_PUBLIC_CATALOGUE_WORKSPACE: workspace.url });
	const catalogue = await serveWeb(port, catalogueFolder);
	console.log(`\nCatalogue:  ${catalogue.url}\n\nCtrl-C ends it.`);

	const end = () => void Promise.all([catalogue.close(), workspace.close()]).then(() => process.exit(0));
	process.once('SIGINT', end);
	process.once('SIGTERM', end);
}

showCatalogue().catch(explainAndExit);
