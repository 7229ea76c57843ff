/** Finds the handler of a call among all families. */
import type { Family, MethodHandler, RestHandler, StreamRule } from './family';

interface Route {
	verb: string;
	/** The path's parts; one with a colon takes any text from there on. */
	parts: readonly string[];
	handler: RestHandler;
}

interface FoundRoute {
	/** The path without the part that all REST calls share; by it tests know the call. */
	name: string;
	handler: RestHandler;
	path: Record<string, string>;
}

const API = '/api/v1/';

export class Router {
	readonly methods: Readonly<Record<string, MethodHandler>>;
	readonly streams: Readonly<Record<string, StreamRule>>;
	private readonly routes: readonly Route[];

	constructor(families: readonly Family[]) {
		this.methods = Object.assign({}, ...families.map(family => family.methods));
		this.streams = Object.assign({}, ...families.map(family => family.streams));
		this.routes = families.flatMap(family => Object.entries(family.rest ?? {}).map(toRoute));
	}

	/** The handler of a path, or the verbs that the path would take. */
	find(verb: string, pathname: string): FoundRoute | { name: string; verbs: string[] } {
		const parts = pathname.split('/');
		const name = pathname.replace(API, '');
		const matching = this.routes.flatMap(route => {
			const path = match(route.parts, parts);
			return path ? [{ ...route, path, name }] : [];
		});
		return matching.find(route => route.verb === verb) ?? { name, verbs: matching.map(route => route.verb) };
	}
}

function toRoute([key, handler]: [string, RestHandler]): Route {
	const [verb = '', target = ''] = key.split(' ');
	const pathname = target.startsWith('/') ? target : API + target;
	return { verb, parts: pathname.split('/'), handler };
}

function match(wanted: readonly string[], actual: readonly string[]): Record<string, string> | null {
	if (wanted.length !== actual.length) return null;
	const path: Record<string, string> = {};
	for (const [index, part] of wanted.entries()) {
		const given = actual[index] ?? '';
		const [start = '', name] = part.split(':');
		if (name && given.length > start.length && given.startsWith(start)) {
			path[name] = decodeURIComponent(given.slice(start.length));
		} else if (part !== given) return null;
	}
	return path;
}
