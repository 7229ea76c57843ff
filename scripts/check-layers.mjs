/**
 * A module of the client imports from its own folder and from those above it in this list, never from
 * those below. What must reach upward goes through the store, the event emitters or a function handed in.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative, resolve, sep } from 'node:path';

const LAYERS = [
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

const app = resolve(import.meta.dirname, '../app');
const layerOf = file => relative(app, file).split(sep)[0];
const importPattern = /(?:\bfrom|\bimport|\brequire\(|\bimport\()\s*['"]([^'"]+)['"]/g;

const faults = [];
for (const entry of readdirSync(app, { recursive: true, withFileTypes: true })) {
	if (!entry.isFile() || !/\.tsx?$/.test(entry.name)) continue;
	const file = join(entry.parentPath ?? entry.path, entry.name);
	const own = LAYERS.indexOf(layerOf(file));
	if (own < 0) {
		faults.push(`${relative(app, file)}: its folder has no place in the order of layers`);
		continue;
	}
	for (const [, path] of readFileSync(file, 'utf8').matchAll(importPattern)) {
		if (!/^(@|\.\.?)\//.test(path)) continue;
		const target = path.startsWith('@/') ? join(app, path.slice(2)) : resolve(dirname(file), path);
		if (!target.startsWith(app)) continue;
		const theirs = LAYERS.indexOf(layerOf(target));
		if (theirs > own)
			faults.push(`${relative(app, file)} imports from ${LAYERS[theirs]}, which lies below ${LAYERS[own]}`);
	}
}

for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);
