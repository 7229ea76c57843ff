/** Pictures of people and rooms: the one that somebody has set, else the first letters of the name. */
import { join } from 'node:path';
import { Resvg } from '@resvg/resvg-js';
import type { Records } from '../records/records';
import { type Family, picture, RawReply, type RestCall } from '../server/family';
import { Refusal } from '../server/refusal';

const COLOURS = ['#c2410c', '#0f766e', '#1d4ed8', '#7e22ce', '#be123c', '#4d7c0f', '#b45309', '#0369a1'];

const FONT = join(__dirname, '../../app/theme/fonts/Inter-500.ttf');
const IN_FONT = /[\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}\d#]/u;
const LARGEST = 200;

export const avatars: Family = {
	rest: {
		/** A user name, or an at sign and a room's name. */
		'GET /avatar/:name': call => {
			checkAccess(call);
			const { records, path } = call;
			const name = path.name ?? '';
			const avatar = records.people.named(name)?.avatar;
			if (!avatar) return initials(name.replace(/^@/, ''), call);
			if ('url' in avatar) return new RawReply('text/plain', '', 302, { Location: avatar.url });
			return picture(avatar.type, avatar.content);
		},
		'GET /avatar/room/:rid': call => {
			checkAccess(call);
			const rid = call.path.rid ?? '';
			const avatar = call.records.rooms.avatars.get(rid);
			return avatar ? picture(avatar.type, avatar.content) : initials(roomName(call.records, rid), call);
		}
	}
};

function checkAccess({ records, person }: RestCall): void {
	if (records.settings.isOn('Accounts_AvatarBlockUnauthenticatedAccess') && !person) {
		throw new Refusal('forbidden', 'Forbidden', 403);
	}
}

function roomName({ rooms }: Records, rid: string): string {
	const { fname, name } = rooms.find(rid) ?? {};
	return fname ?? name ?? rid;
}

/** Without a wish it comes as a drawing, which costs a browser a document of its own for each person in a list. */
function initials(name: string, { given }: RestCall): RawReply {
	const letter = (name.match(/[\p{L}\p{N}]/u)?.[0] ?? '#').toUpperCase();
	const sum = [...name].reduce((total, character) => total + (character.codePointAt(0) ?? 0), 0);
	const drawing =
		`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200"><rect width="200" height="200" fill="${COLOURS[sum % COLOURS.length]}"/>` +
		`<text x="100" y="100" dy="0.36em" text-anchor="middle" font-family="sans-serif" font-size="110" fill="#fff">${letter}</text></svg>`;
	if (given.format !== 'png' || !IN_FONT.test(letter)) return picture('image/svg+xml', drawing);
	const width = Math.min(Math.max(Math.round(Number(given.size)) || LARGEST, 1), LARGEST);
	const font = { loadSystemFonts: false, fontFiles: [FONT], defaultFontFamily: 'Inter' };
	return picture('image/png', new Resvg(drawing, { fitTo: { mode: 'width', value: width }, font }).render().asPng());
}
