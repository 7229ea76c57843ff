/** Sends a new picture. Each call resolves with false when the user has called it off, and rejects with words for them. */
import i18n, { type MessageKey } from '@/i18n';
import log from '@/lib/log';
import { carriedOut } from '@/server/calls/reply';
import { saveRoomSettings } from '@/server/calls/rooms';
import { resetAvatar, setAvatarFromService } from '@/server/calls/users';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { codeOf, toCallFailure } from '@/store/callFailure';
import { wordsOf } from '../saveProfile';
import type { AvatarChoice } from './avatarChoice';

/**
 * A roomAvatar of null is passed on as it is and removes the picture.
 */
export async function changeRoomsAvatar(rid: string, roomAvatar: string | null): Promise<boolean> {
	try {
		// The await matters: without it a rejected call would leave the function past the catch,
		// unlogged and without words for the user.
		return await carriedOut(saveRoomSettings(rid, { roomAvatar }, connectedWorkspace()));
	} catch (error) {
		log(error);
		return handleError(error, 'changing_avatar');
	}
}

export const changeUserAvatar = (choice: AvatarChoice): Promise<boolean> =>
	send(setAvatarFromService(choice, connectedWorkspace()));

export const resetUserAvatar = (userId: string): Promise<boolean> => send(resetAvatar(userId, connectedWorkspace()));

/**
 * Shared by both user calls, so that their failures get the same wording as a room's.
 */
const send = (call: Promise<unknown>) => carriedOut(call).catch(error => handleError(error, 'changing_avatar'));

/**
 * Always throws, and the order of the cases counts. Too many requests keeps the words it came
 * with. The invalid address comes before the general lookup because its text needs the url filled
 * in. Any other code with a translation uses that, and what remains gets a general sentence naming
 * the action.
 */
function handleError(failure: unknown, action: MessageKey): never {
	const words = wordsOf(failure);
	if (words.includes('[error-too-many-requests]')) throw new Error(words);
	const code = codeOf(failure);
	if (code === 'error-avatar-invalid-url') throw new Error(i18n.t(code, { url: addressIn(failure) }));
	if (typeof code === 'string' && i18n.isTranslated(code)) throw new Error(i18n.t(code));
	throw new Error(i18n.t('There_was_an_error_while_action', { action: i18n.t(action) }));
}

/** The address that the workspace couldn't load. */
function addressIn(failure: unknown): string {
	const { data, ...thrown } = toCallFailure(failure) as ReturnType<typeof toCallFailure> & { details?: unknown };
	const details = data?.details ?? thrown.details;
	const hasUrl = typeof details === 'object' && details !== null && 'url' in details;
	return hasUrl ? String(details.url) : '';
}
