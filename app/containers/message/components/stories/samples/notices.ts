/** What the workspace itself says in a room. */
import { BOT } from '@/stories/demoWorkspace';
import { storyDate } from '../fixtures';
import type { StoryInputs } from '../storyMessage';

/**
 * Fills msg in the notices that concern a person, and names the author of the pinned message.
 */
const { username } = BOT;
const pinned = [{ author_name: username, ts: storyDate, text: 'First message' }];

/**
 * The type of an entry ends up in the field t of the item, by way of buildItem. What msg means
 * depends on the type: a user name, the name of a room, or the new value of what was changed. The
 * two notices about roles need role besides, and the one about pinning carries the pinned message
 * as an attachment. No entry names an author, so the usual one is used.
 */
export const notices: readonly StoryInputs[] = [
	{ type: 'rm' },
	{ type: 'uj' },
	{ type: 'message_pinned', msg: 'New name', attachments: pinned },
	{ type: 'ul' },
	{ type: 'ru', msg: username },
	{ type: 'au', msg: username },
	{ type: 'user-muted', msg: username },
	{ type: 'user-unmuted', msg: username },
	{ type: 'subscription-role-added', msg: username, role: 'admin' },
	{ type: 'subscription-role-removed', msg: username, role: 'admin' },
	{ type: 'r', msg: 'New name' },
	{ type: 'room_changed_description', msg: 'new description' },
	{ type: 'room_changed_announcement', msg: 'new announcement' },
	{ type: 'room_changed_topic', msg: 'new topic' },
	{ type: 'room_changed_privacy', msg: 'public' },
	{ type: 'room_e2e_disabled' },
	{ type: 'room_e2e_enabled' },
	{ type: 'removed-user-from-team', msg: username },
	{ type: 'added-user-to-team', msg: username },
	{ type: 'user-added-room-to-team', msg: 'channel-name' },
	{ type: 'user-converted-to-team', msg: 'channel-name' },
	{ type: 'user-converted-to-channel', msg: 'channel-name' },
	{ type: 'user-deleted-room-from-team', msg: 'channel-name' },
	{ type: 'user-removed-room-from-team', msg: 'channel-name' },
	{ type: 'abac-removed-user-from-room' },
	{ type: 'unsupported' }
];
