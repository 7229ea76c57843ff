/** Two messages of the demo: the hints that people write by, and one text with everything in it. */

export const WRITING_HINTS = [
	'Write as you always do. If something should stand out:',
	'```',
	'*bold*   _italic_   ~struck out~   `code`',
	'[a link](https://example.com)   @alice   #general   :bike:',
	'```'
].join('\n');

/**
 * Inside this template literal a backtick or backslash of the text needs a backslash before it. So
 * \\*no bold\\* reaches the reader as \*no bold\*, which shows how a sign is kept from marking,
 * and \\( arrives as \(. With a single backslash the escape would vanish before the text is ever
 * parsed.
 */
export const EVERY_FORMAT = `# Everything at once
## Second heading
### Third heading
#### Fourth heading

Plain text with *bold*, _italic_, ~struck out~, *_both_* and \`inline code\`. A [named link](https://example.com/lights?size=2), a bare one, https://example.com/a_b_c, and an address: hello@example.com.

@alice and @bob are people, @here is everybody who is online, #general is a room. :bulb: 🚲 :) and \\*no bold\\*.

> A quotation
> of two lines with *bold* in it

- First point
- Second point with \`code\`

1. One
2. Two

- [x] Done
- [ ] Still to do

\`\`\`ts
const lumen = (candela: number, angle: number) =>
	2 * Math.PI * candela * (1 - Math.cos(angle / 2));
\`\`\`

Inline \\(E = mc^2\\) and on its own:

\\[ \\sqrt{a^2 + b^2} \\]

The meeting is at <t:1767261600:t>.`;
