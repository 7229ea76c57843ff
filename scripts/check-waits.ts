/**
 * Work that has waited for something may find that the user has gone on to another workspace. So it must not ask for the
 * one in use any more: it takes `connectedWorkspace()` before it waits, and goes on with that. Right after `isCurrent()` has
 * said so, the one in use is still the same. Flows are left out, because a switch ends them.
 *
 * Or they have gone on to another screen. So it must not lead anywhere, nor open or close a sheet, before it has asked
 * `isFocused()`, of its own navigation object or of `screenInFront()`, taken before it waits. What stands in a sheet asks
 * `useIsOpen()`. This counts for flows, too.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { parse } from '@babel/parser';
import { projectFolder } from './project';

interface Node {
	readonly type: string;
	readonly start: number;
	readonly loc: { readonly start: { readonly line: number } };
	readonly [part: string]: unknown;
}

type Parts<Name extends string> = Node & Readonly<Record<Name, Node>>;

/** These move the user, or put something before them. */
const steps =
	/^(?:NavigationService\.(?!getCurrentRoute)\w+|navigation\.(?:goBack|navigate|pop\w*|push|replace)|goRoom|navigateToRoom|(?:show|hide)ActionSheet(?:Ref)?)$/;

interface Rule {
	/** What must not come after a wait. */
	readonly isFault: (node: Node) => boolean;
	readonly complaint: string;
	readonly isWait: (node: Node) => boolean;
	/** The questions after which it may come all the same. */
	readonly questions: readonly string[];
	/** Whether a function within goes on from where it stands, also one that the user calls later by a press. */
	readonly entersHandlers: boolean;
}

const rules: readonly Rule[] = [
	{
		isFault: node => ['Sdk', 'activeDatabase', 'connectedWorkspace'].includes(nameOf(node)),
		complaint: 'asks for the workspace in use after a wait',
		isWait: ({ type }) => type === 'AwaitExpression',
		// A screen in front belongs to the one in use.
		questions: ['isCurrent', 'isFocused'],
		entersHandlers: true
	},
	{
		isFault: ({ type, callee }) => type === 'CallExpression' && steps.test(pathOf(callee as Node)),
		complaint: 'leads the user on after a wait, wherever they are by then',
		isWait: ({ type, argument }) =>
			type === 'AwaitExpression' ||
			(type === 'YieldExpression' &&
				!['put', 'appSelector'].includes(nameOf((argument as Parts<'callee'> | null)?.callee))),
		questions: ['isFocused', 'isOpen'],
		entersHandlers: false
	}
];

const app = join(projectFolder, 'app');
const faults = readdirSync(app, { recursive: true, encoding: 'utf8' })
	.filter(path => /\.tsx?$/.test(path) && !/\.test\.|(?:^|[/\\])test[A-Z]/.test(path))
	.flatMap(path => {
		const program = read(path);
		return rules.flatMap(rule => breachesOf(rule, path, program));
	});
for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);

function read(path: string): Node {
	const source = readFileSync(join(app, path), 'utf8');
	const plugins = [
		'typescript' as const,
		'decorators-legacy' as const,
		...(path.endsWith('x') ? ['jsx' as const] : [])
	];
	return parse(source, { sourceType: 'module', plugins }).program as unknown as Node;
}

function breachesOf(rule: Rule, path: string, program: Node): string[] {
	const found = new Set<string>();
	/** The functions that a promise calls. */
	const answers = new Set<Node>();
	const isSure = (test: Node, outcome: boolean) => isAnswered(rule.questions, test, outcome);

	/** Goes through the code in its order. Answers whether there has been a wait by its end. */
	function visit(node: Node, hasWaited: boolean): boolean {
		if (hasWaited && rule.isFault(node)) {
			const name = pathOf(node.type === 'CallExpression' ? (node.callee as Node) : node);
			found.add(`app/${path}:${node.loc.start.line} ${rule.complaint}: ${name}`);
		}
		if (node.type === 'IfStatement' || node.type === 'ConditionalExpression') {
			const { test, consequent, alternate } = node as Parts<'test' | 'consequent' | 'alternate'>;
			const before = visit(test, hasWaited);
			const after = visit(consequent, before && !isSure(test, true));
			const otherwise = before && !isSure(test, false);
			const end = alternate ? visit(alternate, otherwise) : otherwise;
			return leaves(consequent) ? end : after || end;
		}
		if (node.type === 'LogicalExpression') {
			const { left, right } = node as Parts<'left' | 'right'>;
			const before = visit(left, hasWaited);
			return visit(right, before && !isSure(left, node.operator === '&&')) || before;
		}
		if (node.type === 'CallExpression' && pathOf(node.callee as Node).endsWith('.then'))
			for (const answer of node.arguments as Node[]) answers.add(answer);
		let waited = isFunction(node) && !rule.entersHandlers ? answers.has(node) : hasWaited;
		for (const part of partsOf(node)) waited = visit(part, waited);
		return isFunction(node) ? hasWaited : waited || rule.isWait(node);
	}

	visit(program, false);
	return [...found];
}

/** Whether one of the questions has surely been answered by yes when the test has this outcome. */
function isAnswered(questions: readonly string[], test: Node, outcome: boolean): boolean {
	const { type, operator, callee, argument, left, right } = test as Parts<'callee' | 'argument' | 'left' | 'right'>;
	if (type.endsWith('CallExpression')) {
		return outcome && questions.includes(nameOf(callee.property ?? callee));
	}
	if (type === 'UnaryExpression') return operator === '!' && isAnswered(questions, argument, !outcome);
	const isJoined = type === 'LogicalExpression' && operator === (outcome ? '&&' : '||');
	return isJoined && (isAnswered(questions, left, outcome) || isAnswered(questions, right, outcome));
}

function nameOf(node: unknown): string {
	return String((node as Node | null | undefined)?.name ?? '');
}

/** Such as "navigation.pop". */
function pathOf(node: Node): string {
	const { object, property } = node as Parts<'object' | 'property'>;
	return object ? `${pathOf(object)}.${nameOf(property)}` : nameOf(node);
}

function isFunction(node: Node): boolean {
	return 'body' in node && 'params' in node;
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
