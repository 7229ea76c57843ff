/**
 * The state with these fields. It stays the same value when it holds them already, so that nothing that shows it is
 * drawn anew.
 */
export function patch<State extends object>(state: State, fields: Partial<State>): State {
	const names = Object.keys(fields) as (keyof State)[];
	return names.some(name => !Object.is(state[name], fields[name])) ? { ...state, ...fields } : state;
}

/** The list without the items that match, or the very same list when none does. */
export function without<Item>(list: readonly Item[], matches: (item: Item) => boolean): readonly Item[] {
	return list.some(matches) ? list.filter(item => !matches(item)) : list;
}
