export interface FontFile {
	/** What `require` gives for the file. */
	readonly file: number;
	readonly weight: '400' | '500' | '600' | '700';
}
