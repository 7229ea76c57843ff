/** What the bundler adds to the language. */
declare module '*.png' {
	const image: import('react-native').ImageRequireSource;
	export default image;
}

interface NodeRequire {
	/** All modules below a folder whose path from there fits the pattern. Each is loaded when it is first asked for. */
	context(
		folder: string,
		recursive: boolean,
		pattern: RegExp
	): {
		(key: string): unknown;
		keys(): string[];
		resolve(key: string): string;
	};
}

declare namespace NodeJS {
	interface Module {
		/** While developing only. */
		hot?: { accept(): void };
	}
}
