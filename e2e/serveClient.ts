import { buildWeb } from '../scripts/build-web';
import { serveWeb } from '../scripts/serve-web';

/** Serves the production build to all tests of a run; each test brings its own workspace. */
export default async function serveClient(): Promise<() => Promise<void>> {
	await buildWeb();
	const client = await serveWeb(0);
	process.env.CLIENT_URL = client.url;
	return client.close;
}
