/**
 * Wrappers for components that take their surroundings as properties. What a wrapper gives takes the place of a property
 * of the same name, a `ref` reaches the component, and its static members, such as `navigationOptions`, stand on the
 * wrapper too.
 */
import { type Component as ClassComponent, type ComponentType, memo, type Ref } from 'react';

/** Makes a wrapper that gives each component what the hook returns. */
export function wrapperFor<Given extends object>(name: string, useGiven: () => Given) {
	return <Props extends object, Statics extends object>(Component: ComponentType<Props> & Statics) => {
		const Wrapped = wrap(name, useGiven, Component as ComponentType<Props>);
		return Object.assign(Wrapped, staticsOf(Component) as Omit<Statics, keyof typeof Wrapped | 'prototype'>);
	};
}

/** One component in such a wrapper, without its static members. */
export function wrap<Props extends object, Given extends object>(
	name: string,
	useGiven: () => Given,
	Component: ComponentType<Props>
) {
	const Wrapped = memo((props: Omit<Props, keyof Given> & { ref?: Ref<ClassComponent<Props>> }) => {
		const given = useGiven();
		// Together the two parts make up all of the component's props; the compiler can't add them up.
		return <Component {...(props as object as Props)} {...given} />;
	});
	Wrapped.displayName = `${name}(${Component.displayName || Component.name || 'Component'})`;
	return Wrapped;
}

const REACT_STATICS = [
	...['$$typeof', 'type', 'compare', 'render', 'displayName', 'defaultProps', 'propTypes'],
	...['contextType', 'contextTypes', 'childContextTypes', 'getDerivedStateFromProps', 'getDerivedStateFromError']
];

/** What a component has of its own beside what React reads. */
function staticsOf(component: object) {
	// Static methods are not enumerable, so this takes all names and leaves out those that every function has.
	const names = Object.getOwnPropertyNames(component).filter(
		name => name !== 'prototype' && !(name in Function.prototype) && !REACT_STATICS.includes(name)
	);
	return Object.fromEntries(names.map(name => [name, Reflect.get(component, name)]));
}
