/** One of the things to choose from. Two options with the same value are the same. */
export interface SelectOption<Value> {
	readonly value: Value;
	/** Shown, searched and read out as it stands. */
	readonly text: string;
	readonly imageUrl?: string;
}

/** The part of a test id that tells one option from the others. */
export function idOfOption<Value>({ value, text }: SelectOption<Value>): string {
	const { name } = (typeof value === 'object' && value ? value : {}) as { readonly name?: unknown };
	return typeof name === 'string' && name ? name : text.toLowerCase();
}
