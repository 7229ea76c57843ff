/**
 * The layers of the client, one folder each. A module imports from its own folder and from those above it in this
 * list, never from those below. What must reach upward goes through the store, the event emitters or a function handed
 * in.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative, resolve, sep } from 'node:path';
import { projectFolder } from './project';

const contents = {
	platform: 'what the device or the browser provides, one small module for each capability',
	lib: 'helpers that know neither the server nor the store; the names of the screens',
	database: 'what is stored on the device: tables, columns, migrations, look-ups, preferences',
	theme: 'colours, sizes, fonts, and the styles that many screens share',
	i18n: 'the texts, dates and languages',
	store: 'the state of the running app: actions, reducers, selectors',
	helpers: 'rules about rooms, messages and links that services and screens share',
	server: 'the connection, and one function for each call, with the schema of its answer',
	encryption: 'end-to-end encryption: keys, and what they lock',
	'media-signaling': 'voice calls, as the two ends agree on them',
	'ui-kit': "the forms and buttons that a workspace's apps send",
	services: 'what the app does with data: it asks the server, and stores what comes back',
	notifications: 'what arrives from outside the app, and what it tells the user there',
	flows: 'what happens in which order when somebody signs in, connects or opens a link',
	stories: 'what the stories of components share: their store, their workspace, their themes',
	containers: 'components that several screens use: messages, lists, the composer, buttons',
	views: 'the screens, a folder each, by area',
	core: 'the root component, the table of screens, the navigators, the start',
	catalogue: 'all components in all their states, from the stories beside them'
} as const;

const layers = Object.keys(contents);

const app = join(projectFolder, 'app');
const importPattern = /(?:\bfrom|\bimport|\brequire\(|\bimport\()\s*['"]((?:@|\.\.?)\/[^'"]+)['"]/g;

const paths = readdirSync(app, { recursive: true, encoding: 'utf8' }).filter(path => /\.tsx?$/.test(path));

/** These are found by themselves, or offered to others. */
const apart = /\.(?:test|stories|d)\.tsx?$|\/params\.ts$|^ui-kit\/guards\//;
const imported = new Set(['../index.ts', ...paths].flatMap(importsOf).map(moduleOf));
const unused = paths.filter(path => !apart.test(path) && !imported.has(moduleOf(path)));

const faults = [
	...paths.flatMap(faultsOf),
	// It may be right in itself, and yet missing in the table that leads to it.
	...unused.map(path => `app/${path} is imported nowhere`)
];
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

/** An import names neither the ending nor the flavour, nor the "index" of a folder. */
function moduleOf(path: string): string {
	return path.replace(/(?:\.web)?(?:\.tsx?)?$/, '').replace(/\/index$/, '');
}

function folderOf(path: string): string {
	return path.split(sep)[0] ?? '';
}
