const REACT_STATICS = [
	...['$$typeof', 'type', 'compare', 'render', 'displayName', 'defaultProps', 'propTypes'],
	...['contextType', 'contextTypes', 'childContextTypes', 'getDerivedStateFromProps', 'getDerivedStateFromError']
];

/** What a component has of its own beside what React reads, for a wrapper that stands in its place. */
export function componentStatics(component: object) {
	// Static methods are not enumerable, so this takes all names and leaves out those that every function has.
	const names = Object.getOwnPropertyNames(component).filter(
		name => name !== 'prototype' && !(name in Function.prototype) && !REACT_STATICS.includes(name)
	);
	return Object.fromEntries(names.map(name => [name, Reflect.get(component, name)]));
}
