/** Props for a view that takes typed keys while the focus is in it. A device gives these to text fields alone. */
export function takeTypedKeys(_take: (key: string) => void): object {
	return {};
}
