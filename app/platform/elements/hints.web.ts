/**
 * What a screen reader says about a control after its name. A page can only point from a control to another element, so
 * each text stands once in an unseen part of the page, however many rows share it.
 */
const ids = new Map<string, string>();

export function describedBy(hint: string | undefined): object | undefined {
	return hint ? { 'aria-describedby': ids.get(hint) ?? add(hint) } : undefined;
}

function add(hint: string): string {
	const line = document.createElement('p');
	line.id = `hint-${ids.size}`;
	line.hidden = true;
	line.textContent = hint;
	document.body.append(line);
	ids.set(hint, line.id);
	return line.id;
}
