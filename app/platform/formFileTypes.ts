export interface FileToSend {
	/** The file's address on the device, or an object URL in the browser. */
	readonly uri: string;
	readonly type: string;
	readonly name: string;
}
