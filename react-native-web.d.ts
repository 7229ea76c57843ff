/** The library comes without types. */
declare module 'react-native-web' {
	/** An element of the page that takes React Native's styles and test ids. */
	export function unstable_createElement(
		type: string,
		props: object,
		options?: { readonly writingDirection: 'ltr' | 'rtl' }
	): import('react').ReactElement;
}
