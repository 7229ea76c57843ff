import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { publicKey } from '../workspace/server/signature';
import { bundle, explainAndExit, projectFolder, webFolder } from './project';

const sources = [
	'app',
	'plugins',
	'public',
	'index.ts',
	'app.json',
	'babel.config.js',
	'metro.config.js',
	'package-lock.json',
	'tsconfig.json'
];
const fingerprintFile = `${webFolder}.fingerprint`;

/** Builds the browser client for production, unless the last build was made of the same sources and settings. */
export async function buildWeb(): Promise<void> {
	// What the demo workspace says of supported versions counts in the client that is served beside it.
	process.env.EXPO_PUBLIC_SUPPORTED_VERSIONS_KEY ??= publicKey();
	const fingerprint = fingerprintOfBuild();
	const built = existsSync(fingerprintFile) ? readFileSync(fingerprintFile, 'utf8') : null;
	if (built === fingerprint && existsSync(webFolder)) return;

	console.log('Building the client …');
	// Built beside the old one and swapped in: a build that fails or is interrupted leaves nothing half done.
	const fresh = `${webFolder}.${process.pid}`;
	try {
		mkdirSync(fresh, { recursive: true });
		await bundle('web', fresh);
		rmSync(webFolder, { recursive: true, force: true });
		renameSync(fresh, webFolder);
		writeFileSync(fingerprintFile, fingerprint);
	} finally {
		rmSync(fresh, { recursive: true, force: true });
	}
}

function fingerprintOfBuild(): string {
	const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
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
