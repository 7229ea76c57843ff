/** Screen readers choose their voice by it, and Chinese and Japanese their forms of the same characters. */
export function tellLanguage(code: string): void {
	document.documentElement.lang = code;
}
