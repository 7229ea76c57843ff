/** What the signed-in user may do with a message at this moment. */
import type { MessageRecord } from '@/database/models/workspace/MessageRecord';
import { hasPermission, isReadOnly } from '@/helpers/roomRights';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { knownServerTime } from '@/services/session/serverClock';
import type { Room } from '../useRoom';

const PERMISSIONS = [
	'edit-message',
	'delete-message',
	'force-delete-message',
	'pin-message',
	'delete-own-message',
	'create-d',
	'start-discussion-other-user'
] as const;

export type MessageRights = Awaited<ReturnType<typeof rightsTo>>;

export async function rightsTo(message: MessageRecord, room: Room, workspace: ConnectedWorkspace, tmid?: string) {
	const { permissions, settings, user, server } = workspace;
	// As long as it isn't known, the workspace itself refuses what comes too late.
	const present = knownServerTime(server);
	// The answers are matched to the names by position, so both lists must keep the same order. A
	// missing answer counts as a permission not held.
	const holders = PERMISSIONS.map(name => permissions[name]);
	const held = await hasPermission(holders, room.rid, workspace);
	const may = Object.fromEntries(PERMISSIONS.map((name, index) => [name, held[index] ?? false])) as Record<
		(typeof PERMISSIONS)[number],
		boolean
	>;
	// Without the first check, a user without an id would own every message without an author.
	const isOwn = !!user.id && message.u?._id === user.id;
	const canOnlyRead = isReadOnly(room, user, permissions['post-readonly']);
	// No limit, a limit of 0 or an unknown time all let the message pass. Minutes are cut to whole
	// ones: with a limit of 5, an age of 4:59 counts as 4 and passes, 5:00 counts as 5 and
	// doesn't.
	const isYounger = (limit?: number | null) =>
		!limit || present === null || minutesBetween(message.ts, present) < limit;

	function mayEdit(): boolean {
		if (canOnlyRead) return false;
		// A setting that hasn't arrived allows editing one's own message, whereas deleting one's
		// own needs the setting to be exactly true.
		const isAllowed = may['edit-message'] || (isOwn && settings.Message_AllowEditing !== false);
		return isAllowed && isYounger(settings.Message_AllowEditing_BlockEditInMinutes);
	}

	function mayDelete(): boolean {
		// The thread's screen would stay without a thread.
		if (canOnlyRead || message.id === tmid) return false;
		// This skips the settings and the age limit, but not the checks above it.
		if (may['force-delete-message']) return true;
		const isAllowed =
			may['delete-message'] || (isOwn && may['delete-own-message'] && settings.Message_AllowDeleting === true);
		return isAllowed && isYounger(settings.Message_AllowDeleting_BlockDeleteInMinutes);
	}

	return {
		isOwn,
		canOnlyRead,
		edit: mayEdit(),
		delete: mayDelete(),
		pin: may['pin-message'],
		writeToAuthor: may['create-d'],
		startDiscussion: may['start-discussion-other-user']
	};
}

/**
 * A message without a time counts as 0 minutes old, so it is within any limit of at least a
 * minute.
 */
const minutesBetween = (time: Date | null | undefined, present: number): number =>
	time ? Math.trunc((present - time.getTime()) / 60_000) : 0;
