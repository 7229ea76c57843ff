/** Links that let people into a room. */
import { requireRight, visibleRoom } from '../records/access';
import { enter } from '../records/belonging';
import { type Family, RawReply, signedIn } from '../server/family';
import { optionalNumber, text } from '../server/given';
import { Refusal } from '../server/refusal';
import { withRoom } from './roomCalls';

export const inviteLinks: Family = {
	rest: {
		'POST findOrCreateInvite': withRoom(({ records, person, room, given }) => {
			// Seeing the room isn't enough to invite others into it, so the right is asked for
			// before any link is looked up or made.
			requireRight(records, person, room, 'create-invite-links');
			const [days, maxUses] = [optionalNumber(given, 'days') ?? 1, optionalNumber(given, 'maxUses') ?? 0];
			const invite = records.invites.findOrCreate(room, person, days, maxUses);
			return { ...invite, url: `${records.settings.value('Site_Url')}/invite/${invite._id}` };
		}, 'rid'),
		'POST validateInviteToken': ({ records, given }) => ({
			valid: records.invites.valid(text(given, 'token')) !== undefined
		}),
		'POST useInviteToken': signedIn(({ records, person, given }) => {
			const invite = records.invites.valid(text(given, 'token'));
			// The invite keeps only the id of its room, so the room is looked up too, and one that
			// is gone is refused like a bad token.
			const room = invite && records.rooms.find(invite.rid);
			if (!invite || !room) throw new Refusal('error-invalid-token', 'The invite token is invalid.');
			// Somebody who already belongs to the room gets the same answer without using the link
			// up. The count rises after enter, so an entry that throws isn't counted either.
			if (!records.rooms.subscription(person, room._id)) {
				enter(records, room, person);
				invite.uses++;
			}
			const { _id: rid, prid, name, fname, t } = visibleRoom(records, person, room._id);
			return { room: { rid, prid, name, fname, t } };
		}),
		/** Leads into the client in the browser, or into the app where no client is known. */
		'GET /invite/:token': ({ records, path: { token = '' } }) => {
			const host = String(records.settings.value('Site_Url'));
			// The link is encoded twice on purpose: here for its own parameters, and below once
			// more as the single parameter link of the client. The slash in the path is %2F here
			// and %252F there.
			const link = `sorvel://invite?${new URLSearchParams({ host, path: `invite/${token}` })}`;
			const place = records.client ? `${records.client}/?${new URLSearchParams({ link })}` : link;
			return new RawReply('text/plain; charset=utf-8', place, 302, { Location: place });
		}
	}
};
