/** Who is offered what in the menu of which message. */

import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { getServerTimeSync } from '@/server/timeSync';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { updateMessages } from '@/services/messages/updateMessages';
import { measureServerTimeOffset } from '@/services/session/serverClock';
import { setUser } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace } from '../../../../../workspace/startWorkspace';
import type { MessageRow } from '../MessageList/useMessages';
import { type MenuPlace, menuOptions } from './options';
import { rightsTo } from './rights';
import type { MessageActions } from './useMessageActions';

// The phone offers to share; a page seldom can.
jest.mock('@/platform/shareSheet', () => ({ hasShareSheet: () => false }));
// The test's workspace has the clock of this device.
jest.mock('@/server/timeSync', () => ({ getServerTimeSync: jest.fn(async () => Date.now()) }));

/**
 * What the workspace allows in all cases. Both time limits are ten minutes, which the ages in the
 * table below are chosen around.
 */
const EVERYTHING = {
	Message_AllowDeleting: true,
	Message_AllowPinning: true,
	Message_AllowStarring: true,
	Message_AllowEditing_BlockEditInMinutes: 10,
	Message_AllowDeleting_BlockDeleteInMinutes: 10,
	AutoTranslate_Enabled: true
};

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startInRoom();
	for (const [id, value] of Object.entries(EVERYTHING)) store.dispatch(updateSettings(id, value));
	// Ages are reckoned by the workspace's clock. The mock above answers with the time of this
	// device, so the offset is about zero until a test measures another one.
	await measureServerTimeOffset(workspace.url);
	const row = await roomRow();
	// The role through which the user gets rights: the cases grant their permissions to "member".
	await activeDatabase().write(() => row.update(() => copyFields(row, { roles: ['member'] })));
});
afterAll(() => endSession(workspace));

interface Case {
	/**
	 * Whose message it is: "alice" is the logged-in user, any other name somebody else.
	 */
	readonly by?: string;
	readonly minutesAgo?: number;
	readonly message?: object;
	/**
	 * Names of the permissions that are granted to the user's role in the room.
	 */
	readonly may?: readonly string[];
	readonly room?: object;
	/**
	 * Overrides for the place that is otherwise worked out from the room, the thread and the
	 * rights.
	 */
	readonly place?: Partial<MenuPlace>;
	/**
	 * The thread on the screen. The word "itself" stands for the message's own id, which is only
	 * made up later, and so makes it the head of the thread.
	 */
	readonly tmid?: string;
	/** Of a workspace that hasn't told its time. */
	readonly silent?: PropertyDescriptorMap;
}

/**
 * Gives each message an id of its own, so that a case doesn't write over the message of an earlier
 * one.
 */
let count = 0;

/** The entries by the ends of their test ids; those that are switched off stand in brackets. */
async function offered({
	by = 'bob',
	minutesAgo = 0,
	message = {},
	may = [],
	room = {},
	place,
	tmid,
	silent = {}
}: Case) {
	store.dispatch(setPermissions(Object.fromEntries(may.map(name => [name, ['member']]))));
	// The user's own message has to carry the real id from the login, not just the name.
	const own = store.getState().login.user;
	const _id = `message${count++}`;
	const u = by === 'alice' ? { _id: own.id ?? '', username: 'alice' } : { _id: by, username: by };
	const ts = new Date(Date.now() - minutesAgo * 60_000).toISOString();
	// The message takes the way of one that comes from the workspace and is then read back, so the
	// menu gets a true database record. The fields of the case are spread last and can replace the
	// text or add a type.
	await updateMessages(
		{ rid: RID, update: [{ _id, rid: RID, msg: 'Hi', ts, _updatedAt: ts, u, ...message }] },
		connectedWorkspace().database
	);
	const row: MessageRow = await activeDatabase().get('messages').find(_id);
	const here = { rid: RID, id: RID, t: 'c', name: 'garden', ...room };
	// An object that inherits from the connected workspace and covers only the properties given in
	// silent. The shared workspace itself stays as it is, and with an empty silent nothing
	// differs.
	const rights = await rightsTo(row, here, Object.create(connectedWorkspace(), silent), tmid === 'itself' ? _id : tmid);
	const around = { room: here, isThread: !!tmid, canWrite: !rights.canOnlyRead, isTaken: false, ...place };
	// The actions can be empty because the entries are only listed and none is pressed.
	return menuOptions(row, around, rights, {} as MessageActions)
		.map(({ testID = '', enabled = true }) => {
			// An entry that doesn't say whether it is enabled counts as enabled. One with the id
			// "message-actions-pin" and enabled false becomes "(pin)".
			const name = testID.replace('message-actions-', '');
			return enabled ? name : `(${name})`;
		})
		.join(' ');
}

/**
 * The part that many cases have in common. Pinning stands in brackets because these cases don't
 * grant "pin-message".
 */
const REST = 'get-link copy (pin) star';

test.each<[string, Case, string]>([
	['of another', {}, `quote reply-in-thread (reply-in-dm) ${REST} mark-unread report`],
	['of the user', { by: 'alice' }, `edit quote reply-in-thread (reply-in-dm) ${REST} report (delete)`],
	[
		'of the user, while there is time',
		{ by: 'alice', minutesAgo: 9.9, may: ['delete-own-message', 'create-d', 'pin-message'] },
		'edit quote reply-in-thread reply-in-dm get-link copy pin star report delete'
	],
	[
		'of the user, too late',
		{ by: 'alice', minutesAgo: 10.01, may: ['delete-own-message', 'delete-message', 'edit-message'] },
		`(edit) quote reply-in-thread (reply-in-dm) ${REST} report (delete)`
	],
	[
		'for who may delete whenever',
		{ minutesAgo: 1000, may: ['force-delete-message', 'edit-message'] },
		`quote reply-in-thread (reply-in-dm) ${REST} mark-unread report delete`
	],
	[
		'in a read-only room',
		{ by: 'alice', room: { ro: true }, may: ['delete-own-message'] },
		`(edit) (reply-in-dm) ${REST} report (delete)`
	],
	[
		'that heads the thread on the screen',
		{ by: 'alice', tmid: 'itself', may: ['force-delete-message'] },
		`edit quote (reply-in-dm) ${REST} report (delete)`
	],
	[
		'in a managed room',
		{ room: { abacAttributes: [{ key: 'a' }] }, may: ['create-d'] },
		'quote reply-in-thread (reply-in-dm) (get-link) copy (pin) star mark-unread report'
	],
	['in a direct message', { room: { t: 'd' } }, `quote reply-in-thread ${REST} mark-unread report`],
	['of a customer', { room: { t: 'l' } }, 'reply-in-thread copy (pin) star mark-unread report'],
	['of a call', { message: { t: 'videoconf' } }, 'reply-in-thread get-link mark-unread report'],
	[
		'while quotes are there',
		{ by: 'alice', place: { isTaken: true } },
		`quote reply-in-thread (reply-in-dm) ${REST} report (delete)`
	],
	[
		'that quotes, pinned and starred, without a text',
		{
			message: { msg: '', pinned: true, starred: [{ _id: 'x' }], attachments: [{ message_link: 'https://x/?msg=1' }] }
		},
		'jump-to-message quote reply-in-thread (reply-in-dm) get-link (unpin) unstar mark-unread report'
	]
])('a message %s', async (_, given, expected) => {
	expect(await offered(given)).toBe(expected);
});

test('a message is as old as the workspace says, whatever the clock of this device', async () => {
	const tell = jest.mocked(getServerTimeSync);
	// The workspace's clock now runs 15 minutes behind this device. A message that is 16 minutes
	// old here is one minute old there, within the limit of ten.
	tell.mockResolvedValueOnce(Date.now() - 15 * 60_000);
	await measureServerTimeOffset(workspace.url);
	const options = await offered({ by: 'alice', minutesAgo: 16, may: ['delete-own-message'] });
	// Measured again before the expectation, so the offset is back to about zero for the next
	// tests even if the expectation fails.
	tell.mockResolvedValueOnce(Date.now());
	await measureServerTimeOffset(workspace.url);
	expect(options).toMatch(/^edit .* delete$/);
});

test('as long as the time of the workspace is unknown, no message is too old', async () => {
	// No time was ever measured for this address, so the age can't be reckoned. The database stays
	// the real one, since the message has to be found in it.
	const silent = { server: { value: 'https://silent.example' }, database: { value: activeDatabase() } };
	const options = await offered({ by: 'alice', minutesAgo: 1000, may: ['delete-own-message'], silent });
	// Both stand without brackets although 1000 minutes are far beyond the limit.
	expect(options).toMatch(/^edit .* delete$/);
});

test("only somebody else's message can be read in another language, by whom the workspace lets", async () => {
	// Here the role belongs to the user as a whole, beside the one that the room's record gives.
	store.dispatch(setUser({ roles: ['member'] }));
	const room = { autoTranslate: true, autoTranslateLanguage: 'en' };
	const may = ['auto-translate'];
	const entry = 'toggle-translation';
	expect(await offered({ room, may })).toContain(entry);
	// Each case lacks one of the conditions that the offer above met: the message is the user's
	// own, the permission isn't granted, or the room doesn't translate.
	for (const given of [{ room, may, by: 'alice' }, { room }, { may }])
		expect(await offered(given)).not.toContain(entry);
});
