/** The library comes without types. */
declare module 'react-native-web' {
	/** An element of the page that takes React Native's styles and test ids. */
	export function unstable_createElement(
		type: string,
		props: object,
		options?: { readonly writingDirection: 'ltr' | 'rtl' }
	): import('react').ReactElement;
}

/** What the library's own pressable areas are made of. */
declare module 'react-native-web/dist/modules/usePressEvents' {
	type Handler = (event: import('react').SyntheticEvent) => void;
	/** The first argument isn't used. */
	export default function usePressEvents(
		host: null,
		config: object
	): Readonly<Record<'onContextMenu' | 'onKeyDown', Handler>>;
}
