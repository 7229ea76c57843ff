/** A file's name, which may come from anywhere, as the last part of an address: never another folder. */
export function pathSegment(name: string): string {
	const [label = ''] = /[^/\\]*$/.exec(name) ?? [];
	return encodeURIComponent(/^\.*$/.test(label) ? 'file' : label);
}
