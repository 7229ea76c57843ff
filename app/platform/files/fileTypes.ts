export interface FileInfo {
	/** The file's own address, as it was asked for. */
	readonly uri: string;
	readonly exists: boolean;
	/** In bytes; 0 for a file that doesn't exist. */
	readonly size: number;
}

export interface Transfer {
	/** Told while the bytes travel, as often as the platform reports it. `total` is 0 while nobody knows it. */
	readonly onProgress?: (moved: number, total: number) => void;
	/** Calls the transfer off; it then rejects with an error named "AbortError". */
	readonly signal?: AbortSignal;
}

export interface Download extends Transfer {
	readonly url: string;
	readonly headers?: Readonly<Record<string, string>>;
	/** Where the file goes once all of it has arrived. An older file there is replaced. */
	readonly to: string;
}

export interface Upload extends Transfer {
	readonly url: string;
	readonly headers?: Readonly<Record<string, string>>;
	readonly file: {
		readonly uri: string;
		/** The name that the receiver is told. */
		readonly name: string;
		readonly type: string;
		/** The form's field that carries the file. */
		readonly field: string;
	};
	/** Further fields of the form. */
	readonly fields?: Readonly<Record<string, string>>;
}

export interface UploadReply {
	readonly status: number;
	readonly body: string;
}

export type FilePart = Uint8Array<ArrayBuffer>;
