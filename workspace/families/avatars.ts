/** Pictures of people and rooms: the one that somebody has set, else the first letters of the name. */
import type { Records } from '../records/records';
import { type Family, picture, RawReply, type RestCall } from '../server/family';
import { Refusal } from '../server/refusal';

const COLOURS = ['#c2410c', '#0f766e', '#1d4ed8', '#7e22ce', '#be123c', '#4d7c0f', '#b45309', '#0369a1'];

export const avatars: Family = {
	rest: {
		/** A user name, or an at sign and a room's name. */
		'GET /avatar/:name': call => {
			checkAccess(call);
			const { records, path } = call;
			const name = path.name ?? '';
			const avatar = records.people.named(name)?.avatar;
			if (!avatar) return initials(name.replace(/^@/, ''));
			if ('url' in avatar) return new RawReply('text/plain', '', 302, { Location: avatar.url });
			return picture(avatar.type, avatar.content);
		},
		'GET /avatar/room/:rid': call => {
			checkAccess(call);
			const rid = call.path.rid ?? '';
			const avatar = call.records.rooms.avatars.get(rid);
			return avatar ? picture(avatar.type, avatar.content) : initials(roomName(call.records, rid));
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

function initials(name: string): RawReply {
	const letter = (name.match(/[\p{L}\p{N}]/u)?.[0] ?? '#').toUpperCase();
	const sum = [...name].reduce((total, character) => total + (character.codePointAt(0) ?? 0), 0);
	return picture(
		'image/svg+xml',
		`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200"><rect width="200" height="200" fill="${COLOURS[sum % COLOURS.length]}"/>` +
			`<text x="100" y="100" dy="0.36em" text-anchor="middle" font-family="sans-serif" font-size="110" fill="#fff">${letter}</text></svg>`
	);
}
