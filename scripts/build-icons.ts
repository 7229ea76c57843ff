/**
 * Makes the icon font out of `icons.ts`: `node --import tsx scripts/build-icons.ts`. The drawings come from two openly
 * licensed sets. The font, the document that names its glyphs and the names as a type are kept with the sources, as is
 * the small icon of notifications, which is made of the logo.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Resvg } from '@resvg/resvg-js';
import svg2ttf from 'svg2ttf';
import svgpath from 'svgpath';
import { icons, type Part } from './icons';
import { projectFolder } from './project';

const EM = 1024;
/** The part of the square that lies below the baseline, so that a line as high as the glyph holds it exactly. */
const DESCENT = EM / 16;
const FIRST_CODE = 0xe900;

const outlines = join(projectFolder, 'node_modules/@phosphor-icons/core');
const logos = join(projectFolder, 'node_modules/simple-icons');
const fonts = join(projectFolder, 'app/theme/fonts');

const glyphs = Object.entries(icons).map(([name, source], index) => ({
	name,
	code: FIRST_CODE + index,
	path: (typeof source === 'string' ? [{ drawing: source }] : source).map(outlineOf).join('')
}));

const svgFont = `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="custom" horiz-adv-x="${EM}">
<font-face font-family="custom" units-per-em="${EM}" ascent="${EM - DESCENT}" descent="-${DESCENT}"/>
<missing-glyph horiz-adv-x="${EM}"/>
<glyph unicode=" " horiz-adv-x="${EM / 2}" d=""/>
${glyphs.map(({ name, code, path }) => `<glyph glyph-name="${name}" unicode="&#${code};" d="${path}"/>`).join('\n')}
</font></defs></svg>`;

// A fixed time, so that the same drawings give the same file.
writeFileSync(join(fonts, 'custom.ttf'), svg2ttf(svgFont, { ts: 0, version: '1.0' }).buffer);

const selection = {
	IcoMoonType: 'selection',
	icons: glyphs.map(({ name, code }) => ({ properties: { name, code } })),
	height: EM,
	metadata: { name: 'custom' },
	preferences: {
		fontPref: {
			prefix: 'icon-',
			metadata: { fontFamily: 'custom', majorVersion: 1, minorVersion: 0 },
			metrics: { emSize: EM, baseline: (DESCENT / EM) * 100, whitespace: 50 }
		}
	}
};
writeFileSync(join(fonts, 'selection.json'), `${JSON.stringify(selection, null, '\t')}\n`);

writeFileSync(
	join(projectFolder, 'app/containers/CustomIcon/iconNames.generated.ts'),
	`/** The glyphs of the icon font. */\nexport type IconName =\n${glyphs.map(({ name }) => `\t| '${name}'`).join('\n')};\n`
);

const licences = [
	['Phosphor Icons', join(outlines, 'LICENSE')],
	['Simple Icons (logos of the login services)', join(logos, 'LICENSE.md')]
].map(([set, file = '']) => `custom.ttf holds drawings of ${set}:\n\n${readFileSync(file, 'utf8').trim()}\n`);
writeFileSync(join(fonts, 'custom-licences.txt'), licences.join(`\n${'-'.repeat(80)}\n\n`));

const images = join(projectFolder, 'app/static/images');
const [mark = ''] = readFileSync(join(images, 'logo.svg'), 'utf8').match(/<g id="mark">.*<\/g>/s) ?? [];
// The system fills whatever isn't transparent with one colour, so the letter is cut out.
const stencil = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="30 30 140 140">
<mask id="stencil">${mark.replaceAll('#0E8087', '#000000')}</mask>
<rect x="30" y="30" width="140" height="140" fill="#FFFFFF" mask="url(#stencil)"/></svg>`;
const smallIcon = new Resvg(stencil, { fitTo: { mode: 'width', value: 96 } }).render().asPng();
writeFileSync(join(images, 'notification_icon.png'), smallIcon);

function outlineOf(part: Part): string {
	const { size = 1, at = [0, 0] } = part;
	const { path, square } = drawingOf(part);
	const scale = (EM * size) / square;
	return svgpath(path)
		.scale(scale, -scale)
		.translate(EM * at[0], EM - DESCENT - EM * at[1])
		.abs()
		.round(1)
		.toString();
}

function drawingOf(part: Part): { path: string; square: number } {
	if ('path' in part) return { path: part.path, square: 1 };
	if ('logo' in part) return { path: onlyPathOf(join(logos, 'icons', `${part.logo}.svg`)), square: 24 };
	const [name = '', weight = 'regular'] = part.drawing.split('/').reverse();
	const file = weight === 'regular' ? `${name}.svg` : `${name}-${weight}.svg`;
	return { path: onlyPathOf(join(outlines, 'assets', weight, file)), square: 256 };
}

/** Both sets draw with filled paths, mostly one; a stroke or another shape would be lost in a font. */
function onlyPathOf(file: string): string {
	const svg = readFileSync(file, 'utf8');
	const paths = Array.from(svg.matchAll(/<path d="([^"]+)"\/>/g), ([, path = '']) => path);
	const elements = svg.match(/<(?!\/|svg|title)\w+/g) ?? [];
	if (!paths.length || paths.length !== elements.length) throw new Error(`${file} isn't drawn with filled paths alone`);
	return paths.join('');
}
