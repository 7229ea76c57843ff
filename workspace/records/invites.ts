/** The links that let people into a room. */
import { randomId } from './ids';
import type { Person } from './people';
import type { Room } from './rooms';

export interface Invite {
	_id: string;
	rid: string;
	userId: string;
	/** 0 is for ever. */
	days: number;
	/** 0 is without limit. */
	maxUses: number;
	/**
	 * `valid` compares this with `maxUses` but doesn't raise it, so checking an invite uses none
	 * of it up.
	 */
	uses: number;
	expires: Date | null;
	createdAt: Date;
	_updatedAt: Date;
}

export class Invites {
	private readonly byToken = new Map<string, Invite>();

	/**
	 * Asking again with the same room, person, days and limit returns the earlier invite while it
	 * is valid, with its uses and its end unchanged. One for 7 days, asked for again after two,
	 * has five left.
	 */
	findOrCreate(room: Room, person: Person, days: number, maxUses: number): Invite {
		const isSame = (one: Invite) =>
			one.rid === room._id && one.userId === person._id && one.days === days && one.maxUses === maxUses;
		const known = [...this.byToken.values()].find(one => isSame(one) && this.valid(one._id));
		if (known) return known;
		const now = new Date();
		const invite: Invite = {
			_id: randomId(6),
			rid: room._id,
			userId: person._id,
			days,
			maxUses,
			uses: 0,
			expires: days ? new Date(now.getTime() + days * 24 * 60 * 60 * 1000) : null,
			createdAt: now,
			_updatedAt: now
		};
		this.byToken.set(invite._id, invite);
		return invite;
	}

	valid(token: string): Invite | undefined {
		const invite = this.byToken.get(token);
		// An unknown token and a past end both count as over; `expires` null never does. With
		// `maxUses` 5 the invite holds at 4 uses and is over at 5, while 0 skips that test.
		const isOver = !invite || (invite.expires && invite.expires < new Date());
		return isOver || (invite.maxUses && invite.uses >= invite.maxUses) ? undefined : invite;
	}
}
