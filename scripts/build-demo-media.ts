/**
 * Draws and speaks the pictures, films and sounds of the demo workspace into `workspace/media`. Only needed when one of
 * them should look different. Needs Chromium, and Debian's packages `ffmpeg` and `espeak-ng`.
 */
import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from '@playwright/test';
import { requireChromium } from './chromium';
import { explainAndExit, projectFolder } from './project';

const media = join(projectFolder, 'workspace', 'media');

/** A bicycle on a road at night; `beam` from 0 to 1 is how far its light reaches. */
function nightRide(width: number, height: number, beam: number): string {
	// Multiplying and taking the remainder scatters the stars without chance, so they stand still
	// from one frame of the film to the next. Star 1 lies at 919, 239 with a radius of 1.6.
	const stars = Array.from({ length: 70 }, (_, index) => {
		const x = (index * 7919) % 1000;
		const y = (index * 104_729) % 430;
		return `<circle cx="${x}" cy="${y}" r="${1 + (index % 3) * 0.6}" fill="#fff" opacity="${0.4 + (index % 4) * 0.15}"/>`;
	}).join('');
	// From 150 to 630 units. At 0.8 it is 534, which ends the beam at 906 of the picture's 1000;
	// at 1 it ends at 1002, just past the edge.
	const reach = 150 + beam * 480;
	return drawing(
		width,
		height,
		`<defs>
			<linearGradient id="sky" x2="0" y2="1"><stop stop-color="#101b3d"/><stop offset="1" stop-color="#3d5a80"/></linearGradient>
			<linearGradient id="beam"><stop stop-color="#fff3b0" stop-opacity=".95"/><stop offset="1" stop-color="#fff3b0" stop-opacity="0"/></linearGradient>
		</defs>
		<rect width="1000" height="750" fill="url(#sky)"/>${stars}
		<circle cx="800" cy="130" r="52" fill="#f8f4e3"/><circle cx="780" cy="118" r="46" fill="#182650"/>
		<path d="M0 470 Q180 360 360 450 T720 430 T1000 460 V750 H0Z" fill="#1b2f4b"/>
		<path d="M0 560 Q300 500 620 545 T1000 530 V750 H0Z" fill="#14233a"/>
		<rect y="640" width="1000" height="110" fill="#0d1726"/>
		<path d="M372 548 L${372 + reach} ${560 + beam * 60} L${372 + reach} ${640 + beam * 20} L372 566Z" fill="url(#beam)"/>
		<g fill="none" stroke="#e8eef7" stroke-width="7" stroke-linecap="round" stroke-linejoin="round">
			<circle cx="190" cy="612" r="46"/><circle cx="350" cy="612" r="46"/>
			<path d="M190 612 L232 545 H322 L350 612 M232 545 L268 612 H190 M268 612 L322 545 M322 545 L316 522 H340 M220 530 H246"/>
		</g>
		<circle cx="364" cy="556" r="12" fill="#fff3b0"/><circle cx="150" cy="556" r="8" fill="#f5455c"/>`
	);
}

/**
 * The content is drawn in the units of `box`, whatever the size in pixels. `slice` fills the whole
 * size and cuts what sticks out: at 640 by 360, the usual box is scaled by 0.64 to 640 by 480 and
 * loses 60 pixels at the top and at the bottom.
 */
function drawing(width: number, height: number, content: string, box = '0 0 1000 750'): string {
	return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${box}" preserveAspectRatio="xMidYMid slice" style="display:block">${content}</svg>`;
}

function bracketDrafts(): string {
	const shapes = [
		'M40 220 V80 Q40 40 80 40 H180 Q220 40 220 80 V220 M70 220 V90 H190 V220',
		'M40 220 V60 H100 L130 110 L160 60 H220 V220 M80 220 V120 H180 V220',
		'M130 40 A90 90 0 1 1 129 40 M130 80 A50 50 0 1 1 129 80 M40 230 H220'
	];
	// Every shape is drawn from its own origin and then moved, to 60, 370 and 680, which leaves
	// the drafts side by side.
	const drafts = shapes.map(
		(path, index) =>
			`<g transform="translate(${60 + index * 310} 190)"><path d="${path}" fill="none" stroke="#1d4ed8" stroke-width="6" stroke-linejoin="round"/>
			<path d="M30 260 H230 M30 250 V270 M230 250 V270" stroke="#8a94a6" stroke-width="2"/>
			<text x="130" y="295" text-anchor="middle" font-size="22" fill="#5d6779">42 mm</text>
			<text x="130" y="360" text-anchor="middle" font-size="34" fill="#1f2329">${index + 1}</text></g>`
	);
	// One upright and one level line every 25 units, from 0 to 975. The level ones from 750 on
	// fall outside the box and don't show.
	const lines = Array.from(
		{ length: 40 },
		(_, index) => `<path d="M${index * 25} 0 V750 M0 ${index * 25} H1000" stroke="#e4ecf7" stroke-width="1"/>`
	);
	return drawing(
		1200,
		900,
		`<rect width="1000" height="750" fill="#fbfdff"/>${lines.join('')}
		<text x="60" y="110" font-size="46" fill="#1f2329">Handlebar bracket, three drafts</text>${drafts.join('')}`
	);
}

/**
 * The box has the proportions of the picture, 600 to 1000 as 900 to 1500, so nothing is cut off.
 */
function poster(): string {
	return drawing(
		900,
		1500,
		`<rect width="600" height="1000" fill="#f4b942"/><circle cx="300" cy="560" r="330" fill="#fbe3a2"/><circle cx="300" cy="560" r="230" fill="#fff6da"/>
		<g fill="none" stroke="#27324a" stroke-width="12" stroke-linecap="round" stroke-linejoin="round"><circle cx="190" cy="640" r="90"/><circle cx="430" cy="640" r="90"/>
		<path d="M190 640 L255 510 H390 L430 640 M255 510 L310 640 H190 M310 640 L390 510 L380 470 H420 M235 485 H280"/></g>
		<text x="300" y="140" text-anchor="middle" font-size="78" font-weight="700" fill="#27324a">SEE AND</text>
		<text x="300" y="220" text-anchor="middle" font-size="78" font-weight="700" fill="#27324a">BE SEEN</text>
		<text x="300" y="900" text-anchor="middle" font-size="34" fill="#27324a">The new rear light. This spring.</text>`,
		'0 0 600 1000'
	);
}

/**
 * `turn` is in degrees. Four lines through the centre make eight spokes, which look the same again
 * after 45 degrees; only the red dot tells how far the wheel has turned.
 */
const wheel = (turn: number) =>
	drawing(
		240,
		240,
		`<rect width="100" height="100" fill="#eef2f7"/><g transform="rotate(${turn} 50 50)" fill="none" stroke="#27324a" stroke-width="3"><circle cx="50" cy="50" r="38"/>
		${[0, 45, 90, 135].map(angle => `<path d="M12 50H88" stroke-width="1.2" transform="rotate(${angle} 50 50)"/>`).join('')}<circle cx="50" cy="16" r="5" fill="#f5455c" stroke="none"/></g>`,
		'0 0 100 100'
	);

async function main(): Promise<void> {
	// Holds the single frames and the spoken text until ffmpeg has read them; the finished files
	// go to `media`.
	const work = mkdtempSync(join(tmpdir(), 'demo-media-'));
	const browser = await chromium.launch({ executablePath: await requireChromium() });
	try {
		mkdirSync(media, { recursive: true });
		const page = await browser.newPage();
		await draw(page, nightRide(1600, 1200, 0.8), join(media, 'night-ride.jpg'));
		await draw(page, poster(), join(media, 'poster.jpg'));
		await draw(page, bracketDrafts(), join(media, 'bracket-drafts.png'));
		for (let frame = 0; frame < 100; frame++) {
			// Swells from 0 at frame 0 to 1 at frame 50 and back to nearly 0 at frame 99, so the
			// film can repeat without a jump.
			const beam = 0.5 - 0.5 * Math.cos((frame / 100) * 2 * Math.PI);
			// Three digits with leading zeros, as ffmpeg finds the frames by the pattern `%03d`
			// below.
			await draw(page, nightRide(640, 360, beam), join(work, `beam${String(frame).padStart(3, '0')}.png`));
		}
		// Twelve steps of 30 degrees end at 330. The next would be the first again, so the loop
		// closes without a frame shown twice.
		for (let frame = 0; frame < 12; frame++) {
			await draw(page, wheel(frame * 30), join(work, `wheel${String(frame).padStart(3, '0')}.png`));
		}
		await page.setContent(
			'<body style="font:16px sans-serif;margin:60px"><h1>Rear light: manual</h1><p>1. Open the bracket. 2. Close it around the seat post. 3. Press once for light, twice for less of it.</p></body>'
		);
		writeFileSync(join(media, 'manual.pdf'), await page.pdf({ format: 'A5' }));
	} finally {
		// Closes Chromium also when a drawing fails; the error still reaches the caller. The
		// frames are complete by now, so the encoding needs no browser.
		await browser.close();
	}
	// ffmpeg makes this sound itself, with no file behind it. Its 4 seconds match the film: 100
	// frames at 25 a second.
	const hum = ['-f', 'lavfi', '-i', 'sine=frequency=110:duration=4', '-af', 'volume=0.15'];
	// Frames from PNG would otherwise keep full colour resolution, which many players can't show;
	// `yuv420p` is what they expect, and it needs an even width and height, as 640 by 360 has.
	const film = ['-c:v', 'libx264', '-crf', '30', '-pix_fmt', 'yuv420p', '-c:a', 'aac', '-b:a', '32k', '-shortest'];
	// The frame rate stands before the input it applies to. `+faststart` moves the index to the
	// front of the file, so that playing can begin before all of it has loaded.
	encode(
		'-framerate',
		'25',
		'-i',
		join(work, 'beam%03d.png'),
		...hum,
		...film,
		'-movflags',
		'+faststart',
		'beam-test.mp4'
	);
	// One copy of the frames yields a palette of 16 colours, the other is drawn with it. Without
	// dithering the plain areas stay plain, which keeps the file small.
	const flat = ['-vf', 'split[a][b];[a]palettegen=max_colors=16[p];[b][p]paletteuse=dither=none'];
	encode('-framerate', '12', '-i', join(work, 'wheel%03d.png'), ...flat, 'wheel.gif');
	const spoken =
		'Hello everybody. The new lights are on the table in the kitchen. Please take one home tonight, and tell me tomorrow whether the car drivers saw you.';
	execFileSync('espeak-ng', ['-v', 'en-gb', '-s', '150', '-w', join(work, 'voice.wav'), spoken]);
	encode('-i', join(work, 'voice.wav'), '-b:a', '48k', 'voice.mp3');
	// Comes last, since each call of `encode` above reads from this folder.
	rmSync(work, { recursive: true, force: true });
}

async function draw(page: Page, picture: string, path: string): Promise<void> {
	await page.setContent(`<body style="margin:0">${picture}</body>`);
	// Shoots the element rather than the page, so the picture gets the size of the drawing
	// whatever the window's. `quality` is passed for JPEG alone, as Playwright refuses it for PNG;
	// for other names the spread adds nothing.
	await page.locator('svg').screenshot({ path, ...(path.endsWith('.jpg') && { type: 'jpeg', quality: 72 }) });
}

/**
 * The last parameter is the name of the result and is placed in `media`; those before it go to
 * ffmpeg unchanged. `-y` overwrites an earlier result instead of asking, and a failing ffmpeg
 * throws, which ends `main`.
 */
function encode(...parameters: string[]): void {
	const name = parameters.at(-1) ?? '';
	execFileSync('ffmpeg', ['-y', '-loglevel', 'error', ...parameters.slice(0, -1), join(media, name)]);
}

main().catch(explainAndExit);
