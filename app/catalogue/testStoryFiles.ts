/** For tests: what the bundler makes of `storyFiles.ts` in a build. */
import { readdirSync } from 'node:fs';
import { resolve } from 'node:path';

const app = resolve(__dirname, '..');
const keys = readdirSync(app, { recursive: true, encoding: 'utf8' })
	.filter(path => path.endsWith('.stories.tsx'))
	.map(path => `./${path}`);

export const storyFiles = Object.assign(
	(key: string): unknown => (keys.includes(key) ? require(resolve(app, key)) : undefined),
	{ keys: () => [...keys], resolve: () => '' }
);
