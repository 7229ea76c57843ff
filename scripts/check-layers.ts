/**
 * A module of the client imports from its own folder and from those above it in this list, never from
 * those below. What must reach upward goes through the store, the event emitters or a function handed in.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative, resolve, sep } from 'node:path';
import { projectFolder } from './project';

const layers = [
	'platform',
	'lib',
	'database',
	'theme',
	'i18n',
	'store',
	'helpers',
	'server',
	'encryption',
	'media-signaling',
	'ui-kit',
	'services',
	'notifications',
	'flows',
	'containers',
	'views',
	'core'
];

const app = join(projectFolder, 'app');
const importPattern = /(?:\bfrom|\bimport|\brequire\(|\bimport\()\s*['"]((?:@|\.\.?)\/[^'"]+)['"]/g;

const faults = readdirSync(app, { recursive: true, encoding: 'utf8' })
	.filter(path => /\.tsx?$/.test(path))
	.flatMap(faultsOf);
for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);

function faultsOf(path: string): string[] {
	const folder = folderOf(path);
	const own = layers.indexOf(folder);
	if (own < 0) return [`app/${path}: "${folder}" has no place in the order of layers`];
	return importsOf(path)
		.map(folderOf)
		.filter(imported => layers.indexOf(imported) > own)
		.map(imported => `app/${path} imports from "${imported}", which lies below "${folder}"`);
}

/** The client's own modules that a file imports, as paths below `app`. */
function importsOf(path: string): string[] {
	const source = readFileSync(join(app, path), 'utf8');
	return Array.from(source.matchAll(importPattern), ([, imported = '']) =>
		imported.startsWith('@/') ? imported.slice(2) : relative(app, resolve(app, dirname(path), imported))
	);
}

function folderOf(path: string): string {
	return path.split(sep)[0] ?? '';
}
