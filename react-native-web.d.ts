/** The library comes without types. */
declare module 'react-native-web' {
	/** An element of the page that takes React Native's styles and test ids. */
	export function unstable_createElement(
		type: string,
		props: object,
		options?: { readonly writingDirection: 'ltr' | 'rtl' }
	): import('react').ReactElement<object>;
}

/** What the library's own pressable areas are made of. */
declare module 'react-native-web/dist/modules/usePressEvents/PressResponder' {
	type Handler = (event: import('react').SyntheticEvent) => void;
	export default class PressResponder {
		constructor(config: object);
		configure(config: object): void;
		reset(): void;
		getEventHandlers(): Readonly<Record<'onContextMenu' | 'onKeyDown', Handler>> & {
			/** Whether the press may end for the sake of another event, as of the page scrolling. */
			readonly onResponderTerminationRequest: (event: import('react').SyntheticEvent) => boolean;
		};
	}
}
