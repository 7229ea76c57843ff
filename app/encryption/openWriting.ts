/**
 * An administrator can switch encryption off for a whole workspace, and members for a room. What is then written in a room
 * that was encrypted leaves in the clear, and nobody would notice: they are asked before, once for each room, and for each
 * message or file that has been waiting since before.
 */
import { confirmed } from '@/helpers/alerts';
import i18n from '@/i18n';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { keptFor } from '@/server/keptFor';
import { isRoomEncrypted, toldRooms } from './encryptedRooms';

/** Where the user has agreed to it, or is being asked. */
const answersIn = keptFor(() => new Map<string, boolean | Promise<boolean>>());

/** Right after a launch the settings aren't there yet, and those of a workspace that isn't in use are unknown. */
export function isEncryptionOff(workspace: ConnectedWorkspace): boolean {
	const isOff = workspace.isCurrent() && workspace.settings.E2E_Enable === false;
	// When it is switched off again, that is news.
	if (!isOff) answersIn(workspace).clear();
	return isOff;
}

export const mayWriteOpenly = (rid: string, workspace: ConnectedWorkspace): boolean =>
	isEncryptionOff(workspace) && answersIn(workspace).get(rid) === true;

/**
 * Resolves with false when the user would rather not write there. It asks the user alone, not the workspace, which may take
 * long to answer: a room that turns out to be encrypted only later gets nothing until the user has been asked.
 */
export async function confirmOpenWriting(rid: string, workspace: ConnectedWorkspace): Promise<boolean> {
	if (!isEncryptionOff(workspace) || mayWriteOpenly(rid, workspace)) return true;
	if (!(await toldRooms(workspace).isKnownAsEncrypted(rid))) return true;
	const given = answersIn(workspace);
	const question = given.get(rid) ?? ask('Encryption_switched_off_description');
	given.set(rid, question);
	const isMeant = await question;
	if (isMeant) given.set(rid, true);
	else given.delete(rid);
	return isMeant;
}

/** What was written while its room was encrypted, and may leave openly all the same: the ids of messages and files. */
const releasedIn = keptFor(() => new Set<string>());

export const isReleased = (id: string, workspace: ConnectedWorkspace): boolean => releasedIn(workspace).has(id);

/** The same question about one such message or file. Rejects when nobody can tell whether the room still is encrypted. */
export async function confirmRelease(id: string, rid: string, workspace: ConnectedWorkspace): Promise<boolean> {
	if (!(await confirmOpenWriting(rid, workspace))) return false;
	if (mayWriteOpenly(rid, workspace) || isReleased(id, workspace) || (await isRoomEncrypted(rid, workspace)))
		return true;
	const isMeant = await ask('Encryption_switched_off_since');
	if (isMeant) releasedIn(workspace).add(id);
	return isMeant;
}

const ask = (description: 'Encryption_switched_off_description' | 'Encryption_switched_off_since'): Promise<boolean> =>
	confirmed({
		title: i18n.t('Encryption_switched_off'),
		message: i18n.t(description),
		confirmationText: i18n.t('Send_unencrypted')
	});
