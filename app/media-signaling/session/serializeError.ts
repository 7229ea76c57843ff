/** What a failure says, as a text for the workspace; nothing when there is nothing to tell. Never fails itself. */
export function serializeError(error: unknown): string | undefined {
	if (!error) return undefined;
	if (typeof error === 'string') return error;
	if (typeof error !== 'object') return undefined;
	try {
		const fields: Record<string, unknown> = { ...error };
		for (const name of ['name', 'message'] as const) {
			if (name in error) fields[name] = (error as Error)[name];
		}
		return Object.keys(fields).length ? JSON.stringify(fields) : undefined;
	} catch {
		// It holds itself.
		return undefined;
	}
}
