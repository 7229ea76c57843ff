import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { publicKey } from '../workspace/server/signature';
import { bundle, catalogueFolder, explainAndExit, projectFolder, webFolder } from './project';

const sources = [
	'app',
	'plugins',
	'public',
	'index.ts',
	'scripts/storyOrder.js',
	'app.json',
	'babel.config.js',
	'metro.config.js',
	'package-lock.json',
	'tsconfig.json'
];

type Settings = Record<string, string>;

export const buildWeb = (): Promise<void> => buildOnce(webFolder, 'the client');

/** The same build, with the catalogue of its components in place of the client. */
export const buildCatalogue = (settings: Settings = {}): Promise<void> =>
	buildOnce(catalogueFolder, 'the catalogue', { ...settings, EXPO_PUBLIC_USE_STORYBOOK: 'true' });

/** Builds for production, unless the last build was made of the same sources and settings. */
async function buildOnce(folder: string, what: string, settings: Settings = {}): Promise<void> {
	// What the demo workspace says of supported versions counts in the client that is served beside it.
	process.env.EXPO_PUBLIC_SUPPORTED_VERSIONS_KEY ??= publicKey();
	const fingerprint = fingerprintOfBuild(settings);
	const fingerprintFile = `${folder}.fingerprint`;
	const isBuilt = () =>
		existsSync(folder) && existsSync(fingerprintFile) && readFileSync(fingerprintFile, 'utf8') === fingerprint;
	if (isBuilt()) return;

	console.log(`Building ${what} …`);
	// Built beside the old one and swapped in: a build that fails or is interrupted leaves nothing half done.
	const fresh = `${folder}.${process.pid}`;
	try {
		mkdirSync(fresh, { recursive: true });
		await bundle('web', fresh, settings);
		if (isBuilt()) return;
		rmSync(folder, { recursive: true, force: true });
		renameSync(fresh, folder);
		writeFileSync(fingerprintFile, fingerprint);
	} catch (error) {
		// Tests that run side by side may all have missed it. One is a moment ahead.
		await new Promise(resolve => setTimeout(resolve, 1000));
		if (!isBuilt()) throw error;
	} finally {
		rmSync(fresh, { recursive: true, force: true });
	}
}

function fingerprintOfBuild(own: Settings): string {
	const settings = Object.entries({ ...process.env, ...own }).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
	const hash = createHash('sha256').update(JSON.stringify(settings.sort()));
	const files = sources.map(path => join(projectFolder, path)).flatMap(filesBelow);
	for (const file of files.filter(path => !/\.test\.tsx?$/.test(path)).sort()) {
		hash
			.update(`${relative(projectFolder, file)}\0`)
			.update(readFileSync(file))
			.update('\0');
	}
	return hash.digest('hex');
}

function filesBelow(path: string): string[] {
	if (!statSync(path).isDirectory()) return [path];
	return readdirSync(path).flatMap(name => filesBelow(join(path, name)));
}

if (require.main === module) buildWeb().catch(explainAndExit);
