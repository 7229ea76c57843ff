/*
 * Feeds TeX sources to the typesetter and checks the picture's markup and size, that definitions
 * end with their formula, and that costly sources fail with an error within a bound of processor
 * time.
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

test('a table has lines between its cells and around them, and no filling', () => {
	const { svg } = typeset('\\begin{array}{|c|c|}\\hline a & b \\\\ \\hline c & d \\\\ \\hline\\end{array}');
	const lines = svg.match(/<(?:line|rect) [^>]*>/g) ?? [];
	// The outer bars and rules come out as one frame; with the line between the columns and the
	// one between the rows that makes three.
	expect(lines).toHaveLength(3);
	for (const line of lines) expect(line).toMatch(/fill="none" stroke-width="70"/);
});

/**
 * 400 uses of 1000 letters each make 400,000, yet the source has only 1808 characters. That is
 * below the limit of 2000, so the count during expansion has to stop it.
 */
const MACRO = `\\def\\a{${'x'.repeat(1000)}}${'\\a'.repeat(400)}`;

test.each([
	['a fault', '\\frac{'],
	['a macro that holds itself', '\\def\\a{\\a\\a}\\a'],
	['a few letters that expand to 400,000', MACRO],
	['the same as one text each', MACRO.replace('{', '{\\text{').replace('}', '}}')],
	['a source too long', 'x+'.repeat(10_000)],
	['what no screen could show', '\\rule{99999999em}{1em}']
])('%s is refused in no time', (_, source) => {
	// The time of this process alone, however busy the machine is.
	const start = process.cpuUsage();
	expect(() => typeset(source)).toThrow(Error);
	// `cpuUsage` counts in microseconds, so this is three seconds.
	expect(process.cpuUsage(start).user).toBeLessThan(3_000_000);
});
