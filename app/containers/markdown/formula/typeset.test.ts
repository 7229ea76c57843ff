/*
 * Checks that formulas are typeset to an SVG with its size, that definitions stay within one call,
 * and that faulty or excessive sources throw.
 */
import { typeset } from './typeset';

test('a formula becomes a picture of its size; what it defines ends with it', () => {
	const { svg, width, height } = typeset('\\newcommand{\\half}{\\frac12}\\half \\def\\frac{}');
	expect(svg).toMatch(/^<svg .*currentColor/);
	expect([width, height]).toEqual([expect.any(Number), expect.any(Number)]);
	expect(height).toBeGreaterThan(width);
	expect(() => typeset('\\half')).toThrow('Undefined control sequence');
	expect(typeset('\\frac12').height).toBeCloseTo(height);
});

// The second source defines a command by itself twice, so expanding it would never end.
test.each(['\\frac{', '\\def\\a{\\a\\a}\\a', 'x+'.repeat(10_000)])('%.20s is refused in no time', source => {
	expect(() => typeset(source)).toThrow(Error);
});
