/*
 * Checks which drawings pass as plain: the first two do, and each of the others breaks a rule.
 */
import { isPlainDrawing } from './plainDrawing';

const drawing = (content: string, start = '') => `${start}<svg xmlns="http://www.w3.org/2000/svg">${content}</svg>`;
const START = '<?xml version="1.0" encoding="UTF-8" standalone="no"?>\n';

// The repeated paths are 9999 times 7 characters, far beyond the 20,000 allowed. The 3000
// attributes take only 15,000, so there the pattern itself has to refuse a tag that is never
// closed.
test.each([
	[true, drawing('<rect width="9" fill="#f00"/><text dy="0.3em" style="font-size: 9px">Ä</text>', START)],
	[true, drawing("<g transform='rotate(9)'><path d='M0 0h9z' /></g>")],
	[false, drawing('<g id="a"/><use href="#a"/>')],
	[false, drawing('<x:use xmlns:x="http://www.w3.org/2000/svg" href="#a"/>')],
	[false, drawing('<![CDATA[<use/>]]>')],
	[false, drawing('&a;', '<!DOCTYPE svg [<!ENTITY a "a">]>')],
	[false, drawing('<rect fill="&#117;rl(#a)"/>')],
	[false, drawing('<rect style="fill: URL (#a)"/>')],
	[false, drawing('<line stroke-dasharray="0.001"/>')],
	[false, drawing('<path/>'.repeat(9999))],
	[false, drawing(`<rect ${'a="" '.repeat(3000)}`)]
])('%s: %s', (isPlain, text) => expect(isPlainDrawing(text)).toBe(isPlain));
