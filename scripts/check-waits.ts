/**
 * Work that has waited for something may find that the user has gone on to another workspace. So it must not ask for the
 * one in use any more: it takes `connectedWorkspace()` before it waits, and goes on with that. Flows are left out,
 * because a switch ends them.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { parse } from '@babel/parser';
import { projectFolder } from './project';

interface Node {
	readonly type: string;
	readonly start: number;
	readonly end: number;
	readonly loc: { readonly start: { readonly line: number } };
	readonly [part: string]: unknown;
}

/** These answer for the workspace of the moment. */
const entrances = ['Sdk', 'activeDatabase', 'connectedWorkspace'];
/** So do these as long as nobody gives them a database. */
const lookUps =
	/^get(?:SubscriptionByRoomId|DMSubscriptionByUsername|Room|(?:Thread)?MessageById|ThreadById)\((?!.*database)/is;

function faultsOf(path: string): string[] {
	const source = readFileSync(join(app, path), 'utf8');
	if (!source.includes('await ')) return [];
	const found: string[] = [];
	const textOf = ({ start, end }: Node) => source.slice(start, end);

	/** Goes through the code in its order. Answers whether there has been a wait by its end. */
	function visit(node: Node, hasWaited: boolean): boolean {
		const isAsking =
			node.type === 'CallExpression' ? lookUps.test(textOf(node)) : entrances.includes(String(node.name));
		if (hasWaited && isAsking) {
			const [name] = textOf(node).split('(');
			found.push(`app/${path}:${node.loc.start.line} asks for the workspace in use after a wait: ${name}`);
		}
		if (node.type === 'IfStatement') {
			const { test, consequent, alternate } = node as Node & Record<'test' | 'consequent' | 'alternate', Node>;
			const before = visit(test, hasWaited);
			const after = visit(consequent, before);
			const otherwise = alternate ? visit(alternate, before) : before;
			return leaves(consequent) ? otherwise : after || otherwise;
		}
		const isFunction = 'body' in node && 'params' in node;
		let waited = hasWaited;
		for (const part of partsOf(node)) waited = visit(part, waited);
		return isFunction ? hasWaited : waited || node.type === 'AwaitExpression';
	}

	visit(
		parse(source, { sourceType: 'module', plugins: ['typescript', 'jsx', 'decorators-legacy'] }).program as never,
		false
	);
	return found;
}

function partsOf(node: Node): Node[] {
	return Object.entries(node)
		.filter(([name]) => name !== 'loc' && !name.endsWith('Comments'))
		.flatMap(([, value]) => value as Node | Node[])
		.filter(part => typeof part?.type === 'string');
}

function leaves(node: Node): boolean {
	const last = node.type === 'BlockStatement' ? (node.body as Node[]).at(-1) : node;
	return last !== undefined && /^(?:Return|Throw|Continue|Break)Statement$/.test(last.type);
}

const app = join(projectFolder, 'app');
const faults = readdirSync(app, { recursive: true, encoding: 'utf8' })
	.filter(path => /\.tsx?$/.test(path) && !/\.test\.|(?:^|[/\\])test[A-Z]/.test(path))
	.flatMap(faultsOf);
for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);
