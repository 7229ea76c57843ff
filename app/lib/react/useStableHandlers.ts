import { useLayoutEffect, useRef, useState } from 'react';

type Handler = (...args: never[]) => unknown;

/**
 * The same functions for the component's whole life; each call goes to the handler of the latest render. For whoever
 * keeps the handlers that they are given first, or would be drawn again for new ones.
 */
export function useStableHandlers<Handlers extends { [Name in keyof Handlers]: Handler }>(
	handlers: Handlers
): Handlers {
	const latest = useRef(handlers);
	useLayoutEffect(() => {
		latest.current = handlers;
	});
	const [stable] = useState(() => {
		const names = Object.keys(handlers) as (keyof Handlers)[];
		const entries = names.map(name => [name, (...args: never[]) => latest.current[name](...args)]);
		return Object.fromEntries(entries) as Handlers;
	});
	return stable;
}
