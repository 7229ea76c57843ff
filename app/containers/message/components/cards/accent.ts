/** The colour that the sender has given a card. */
import { processColor } from 'react-native';

/** Nothing for what is no colour. */
export const accentOf = (color: string | undefined): string | undefined =>
	parse(color) === undefined ? undefined : color;

/** The same colour, by so much more transparent. */
export function transparentize(amount: number, color: string): string | undefined {
	const argb = parse(color);
	if (argb === undefined) return undefined;
	const [alpha = 0, red, green, blue] = [24, 16, 8, 0].map(shift => (argb >>> shift) & 0xff);
	return `rgba(${red}, ${green}, ${blue}, ${Math.max(0, alpha / 0xff - amount).toFixed(3)})`;
}

function parse(color: string | undefined): number | undefined {
	const argb = color ? processColor(color) : undefined;
	return typeof argb === 'number' ? argb : undefined;
}
