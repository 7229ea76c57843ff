/** The address under which a view can show or play a file. On devices a local file's own address serves. */
export function useLocalSource(uri: string | undefined): string | undefined {
	return uri;
}

export async function openLocalSource(uri: string): Promise<{ readonly address: string; close(): void }> {
	return { address: uri, close() {} };
}
