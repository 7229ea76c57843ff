/** Writes the tones of voice calls into `app`. Only needed when one of them should sound different. */
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { projectFolder } from './project';

const RATE = 8000;
const LOUDNESS = 0.3;

/** So many seconds of these pitches, in hertz; none are a pause. */
type Part = readonly [seconds: number, ...pitches: readonly number[]];

const TONES: Readonly<Record<string, readonly Part[]>> = {
	'static/sounds/call-ended': [[0.15, 480], [0.08], [0.15, 480], [0.08], [0.25, 400]],
	// What the caller hears, and what the other one hears, until the call is answered.
	'static/sounds/ringback': [[1, 425], [3]],
	'static/sounds/ringing': [[0.4, 440, 554], [0.2], [0.4, 440, 554], [2]],
	...keyTones()
};

/** Each row of the keypad has a pitch, and each column. */
function keyTones(): Record<string, readonly Part[]> {
	const columns = [1209, 1336, 1477];
	const rows = { 697: ['1', '2', '3'], 770: ['4', '5', '6'], 852: ['7', '8', '9'], 941: ['star', '0', 'pound'] };
	return Object.fromEntries(
		Object.entries(rows).flatMap(([low, keys]) =>
			keys.map((key, column) => [`containers/Ringer/dtmf/digit-${key}`, [[0.2, Number(low), columns[column] ?? 0]]])
		)
	);
}

function soundOf(parts: readonly Part[]): Buffer {
	const samples = parts.flatMap(([seconds, ...pitches]) => {
		const count = Math.round(seconds * RATE);
		return Array.from({ length: count }, (_, index) => {
			// A tone that begins or ends at once clicks.
			const edge = Math.min(1, index / 80, (count - index) / 80);
			const sum = pitches.reduce((total, pitch) => total + Math.sin((2 * Math.PI * pitch * index) / RATE), 0);
			return (LOUDNESS * edge * sum) / Math.max(1, pitches.length);
		});
	});
	const content = Buffer.alloc(44 + samples.length * 2);
	content.write('RIFF', 0);
	content.writeUInt32LE(36 + samples.length * 2, 4);
	content.write('WAVEfmt ', 8);
	content.writeUInt32LE(16, 16);
	// Plain samples, one channel.
	content.writeUInt16LE(1, 20);
	content.writeUInt16LE(1, 22);
	content.writeUInt32LE(RATE, 24);
	content.writeUInt32LE(RATE * 2, 28);
	content.writeUInt16LE(2, 32);
	content.writeUInt16LE(16, 34);
	content.write('data', 36);
	content.writeUInt32LE(samples.length * 2, 40);
	for (const [index, sample] of samples.entries()) content.writeInt16LE(Math.round(sample * 32_767), 44 + index * 2);
	return content;
}

for (const [name, parts] of Object.entries(TONES)) {
	const file = join(projectFolder, 'app', `${name}.wav`);
	mkdirSync(dirname(file), { recursive: true });
	writeFileSync(file, soundOf(parts));
}
