/**
 * Work that has waited for something may find that the user has gone on to another workspace. So it must not ask for the
 * one in use any more, nor call a function that does: it takes `connectedWorkspace()` before it waits, and goes on with
 * that. Right after `isCurrent()` has said so, the one in use is still the same. Flows are left out, because a switch
 * ends them.
 *
 * Or they have gone on to another screen. So it must not lead anywhere, nor open or close a sheet, before it has asked
 * `isFocused()`, of its own navigation object or of `screenInFront()`, taken before it waits. What stands in a sheet asks
 * `useIsOpen()`. This counts for flows, too.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { parse } from '@babel/parser';
import { projectFolder } from './project';

interface Node {
	readonly type: string;
	readonly start: number;
	readonly loc: { readonly start: { readonly line: number } };
	readonly [part: string]: unknown;
}

type Parts<Name extends string> = Node & Readonly<Record<Name, Node>>;

/** These answer for the workspace of the moment. */
const entrances = ['Sdk', 'activeDatabase', 'connectedWorkspace'];

interface Module {
	readonly path: string;
	readonly program: Node;
	/** The functions at its top, by their names. */
	readonly functions: ReadonlyMap<string, Node>;
	/** Where the imported names come from: the module's path and the name there. */
	readonly imports: ReadonlyMap<string, readonly [path: string, name: string]>;
}

/** These move the user, or put something before them. */
const steps =
	/^(?:NavigationService\.(?!getCurrentRoute)\w+|navigation\.(?:goBack|navigate|pop\w*|push|replace)|goRoom|navigateToRoom|(?:show|hide)ActionSheet(?:Ref)?)$/;

const app = join(projectFolder, 'app');
const modules = new Map(
	readdirSync(app, { recursive: true, encoding: 'utf8' })
		.filter(path => /\.tsx?$/.test(path) && !/\.test\.|(?:^|[/\\])test[A-Z]/.test(path))
		.map(path => [path, readModule(path)] as const)
);
const askers = findAskers();
const faults = [...modules.values()].flatMap(faultsOf);
for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);

function readModule(path: string): Module {
	const source = readFileSync(join(app, path), 'utf8');
	const plugins = [
		'typescript' as const,
		'decorators-legacy' as const,
		...(path.endsWith('x') ? ['jsx' as const] : [])
	];
	const program = parse(source, { sourceType: 'module', plugins }).program as unknown as Node;
	const functions = new Map<string, Node>();
	const imports = new Map<string, readonly [string, string]>();
	for (const statement of program.body as Node[]) {
		const declared = (statement.declaration as Node | null | undefined) ?? statement;
		if (declared.type === 'FunctionDeclaration') functions.set(nameOf(declared.id), declared);
		for (const { id, init } of (declared.declarations ?? []) as { readonly id: Node; readonly init?: Node | null }[]) {
			if (init && isFunction(init)) functions.set(nameOf(id), init);
		}
		if (statement.type !== 'ImportDeclaration') continue;
		const from = resolve(path, String((statement.source as Node).value));
		for (const { local, imported } of statement.specifiers as Parts<'local' | 'imported'>[]) {
			if (from && imported) imports.set(nameOf(local), [from, nameOf(imported)]);
		}
	}
	return { path, program, functions, imports };
}

function resolve(importer: string, named: string): string | undefined {
	const path = named.startsWith('@/') ? named.slice(2) : named.startsWith('.') && join(dirname(importer), named);
	return path ? ['.ts', '.tsx'].map(ending => path + ending).find(file => existsSync(join(app, file))) : undefined;
}

/**
 * For each function that asks for the workspace in use, by itself or through others: how many arguments keep it from
 * asking, because the last of them is the workspace or its database.
 */
function findAskers(): ReadonlyMap<Node, number> {
	const functions = [...modules.values()].flatMap(module =>
		[...module.functions.values()].map(work => ({
			module,
			work,
			params: (work.params as Node[]).map(questionsIn),
			body: questionsIn(work.body as Node)
		}))
	);
	const found = new Map<Node, number>();
	let hasGrown = true;
	while (hasGrown) {
		hasGrown = false;
		for (const { module, work, params, body } of functions) {
			const isAsking = (nodes: readonly Node[]) => nodes.some(node => asks(node, module, found));
			const needed = isAsking(body) ? Number.POSITIVE_INFINITY : params.findIndex(isAsking) + 1;
			if (needed <= (found.get(work) ?? 0)) continue;
			found.set(work, needed);
			hasGrown = true;
		}
	}
	return found;
}

/** What may ask for the workspace. What an option or a button does comes later, by another act of the user. */
function questionsIn(node: Node): Node[] {
	const isHandler = /^(?:ObjectProperty|JSXExpressionContainer)$/.test(node.type);
	const parts = partsOf(node).filter(part => !(isHandler && isFunction(part)));
	return [...(/^(?:Identifier|CallExpression)$/.test(node.type) ? [node] : []), ...parts.flatMap(questionsIn)];
}

function asks(node: Node, { path, functions, imports }: Module, known: ReadonlyMap<Node, number>): boolean {
	if (node.type === 'Identifier') return entrances.includes(nameOf(node));
	if (node.type !== 'CallExpression') return false;
	const callee = nameOf(node.callee);
	const [from, name] = imports.get(callee) ?? [path, callee];
	const called = from === path ? functions.get(name) : modules.get(from)?.functions.get(name);
	return called !== undefined && (node.arguments as Node[]).length < (known.get(called) ?? 0);
}

interface Rule {
	/** What must not come after a wait. */
	readonly isFault: (node: Node, module: Module) => boolean;
	readonly complaint: string;
	readonly isWait: (node: Node) => boolean;
	/** The questions after which it may come all the same. */
	readonly questions: readonly string[];
	/** Whether a function within goes on from where it stands, also one that the user calls later by a press. */
	readonly entersHandlers: boolean;
}

function rules(): readonly Rule[] {
	return [
		{
			isFault: (node, module) => asks(node, module, askers),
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
}

function faultsOf(module: Module): string[] {
	return rules().flatMap(rule => breachesOf(rule, module));
}

function breachesOf(rule: Rule, module: Module): string[] {
	const found = new Set<string>();
	/** The functions that a promise calls. */
	const answers = new Set<Node>();
	const isSure = (test: Node, outcome: boolean) => isAnswered(rule.questions, test, outcome);

	/** Goes through the code in its order. Answers whether there has been a wait by its end. */
	function visit(node: Node, hasWaited: boolean): boolean {
		if (hasWaited && rule.isFault(node, module)) {
			const name = pathOf(node.type === 'CallExpression' ? (node.callee as Node) : node);
			found.add(`app/${module.path}:${node.loc.start.line} ${rule.complaint}: ${name}`);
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

	visit(module.program, false);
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
