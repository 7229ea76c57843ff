/** Calls about people and the signed-in user's account. */
import * as v from 'valibot';
import { customFields } from '@/database/models/values';
import { sxDiag } from '@/lib/log';
import { type Checked, check, checkOrThrow, line, texts, time } from '@/lib/schema';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import type { ServerCalls } from '@/server/serverCalls';
import {
	type AccountPreferences,
	accountFields,
	accountPreferences,
	type PublicUserRoles,
	publicUserRoles
} from '@/store/types';
import { type Reply, reply, replyWith } from './reply';
import { uploadUserAvatarMultipart } from './uploads';

/**
 * Only `_id` has to be there. The loose object keeps fields it doesn't name, and a null passes for
 * `statusExpiresAt` alone, as the other optional fields accept a missing value but no null.
 */
export const userInfo = v.looseObject({
	_id: v.string(),
	username: v.optional(line),
	name: v.optional(line),
	/** In the whole workspace, by their ids. */
	roles: v.optional(texts),
	/** Hours from UTC. */
	utcOffset: v.optional(v.number()),
	customFields: v.optional(customFields),
	status: v.optional(v.string()),
	statusText: v.optional(line),
	statusExpiresAt: v.nullish(time),
	/** The user's telephone number within the workspace. */
	freeSwitchExtension: v.optional(v.string())
});

export type UserInfo = Checked<typeof userInfo>;

interface UserSelector {
	readonly term: string;
	/** The user names to leave out. */
	readonly exceptions?: readonly string[];
	/** What the server tests each user for. */
	readonly conditions?: Readonly<Record<string, unknown>>;
}

/**
 * One picture without `url`, `blob` or `contentType` fails the whole record, not just its own
 * entry.
 */
const avatarSuggestions = v.record(
	v.string(),
	v.looseObject({ url: v.string(), blob: v.string(), contentType: v.string() })
);

/**
 * Which fields count depends on `service` and on the workspace's version: before 8.0.0 `data` is
 * sent and `url` ignored, later `url` is used, except that a typed address is first looked for in
 * `data`.
 */
export interface Avatar {
	readonly data?: unknown;
	readonly contentType?: string;
	/** "url" for an address that the user typed, "upload" for a picture, else the service that suggested it. */
	readonly service?: string | null;
	readonly url?: string;
}

export interface Registration {
	readonly name: string;
	readonly email: string;
	readonly pass: string;
	readonly username: string;
	/**
	 * Custom fields lie beside the named ones, since `register` posts the record just as it gets
	 * it.
	 */
	readonly [customField: string]: unknown;
}

export const getUserInfo = (userId: string, workspace: ServerCalls) =>
	workspace.get('users.info', { userId }, replyWith({ user: v.optional(userInfo) }));

export const usersAutoComplete = (selector: UserSelector, workspace: ServerCalls) =>
	workspace.get('users.autocomplete', { selector }, replyWith({ items: v.optional(v.array(userInfo)) }));

/** The people with a role that their messages show, or false when the workspace doesn't tell. */
export async function getUsersRoles(workspace: ServerCalls): Promise<readonly PublicUserRoles[] | false> {
	// Older workspaces answer the same question through a realtime method, whose result is a bare
	// list instead of a reply with `users`.
	if (workspace.isAtLeast('7.10.0')) {
		const schema = replyWith({ users: v.optional(v.array(publicUserRoles)) });
		const { success, users } = await workspace.get('roles.getUsersInPublicRoles', {}, schema);
		// An empty list is still an answer: `{ success: true, users: [] }` gives `[]`, while a
		// reply without `users` or without success gives false.
		return success === true && users !== undefined && users;
	}
	// A null or undefined from the check becomes false here, so both ways report a missing answer
	// alike.
	return check(v.array(publicUserRoles), await workspace.methodCall('getUserRoles'), 'getUserRoles') ?? false;
}

export const getUserPreferences = (userId: string, workspace: ServerCalls) =>
	workspace.get('users.getPreferences', { userId }, replyWith({ preferences: v.optional(accountPreferences) }));

/**
 * Names the user explicitly, where `saveUserPreferences` posts to the same endpoint with the
 * preferences alone.
 */
export const setUserPreferences = (userId: string, data: AccountPreferences, workspace: ServerCalls) =>
	workspace.post('users.setPreferences', { userId, data });

export const saveUserPreferences = (data: AccountPreferences, workspace: ServerCalls) =>
	workspace.post('users.setPreferences', { data });

export const saveUserProfile = (data: object, customFields: object | undefined, workspace: ServerCalls) =>
	workspace.post('users.updateOwnBasicInfo', { data, customFields }, replyWith({ user: v.optional(accountFields) }));

/**
 * The new password travels as an ordinary profile field from 7.10.0 on, and through its own method
 * before. The two resolve with different things, hence the unknown result.
 */
export const setPassword = (newPassword: string, workspace: ServerCalls): Promise<unknown> =>
	workspace.isAtLeast('7.10.0')
		? saveUserProfile({ newPassword }, undefined, workspace)
		: workspace.methodCall('setUserPassword', newPassword);

/** With null the status has no end; without an expiry the workspace decides. */
export const setUserStatus = (
	status: string,
	message: string,
	expiresAt: string | null | undefined,
	workspace: ServerCalls
) => workspace.post('users.setStatus', { status, message, expiresAt });

export const setUserPresenceAway = (workspace: ServerCalls) => workspace.methodCall('UserPresence:away');

/**
 * Logs how the call went without changing its outcome: the caller gets the same result or the same
 * error.
 */
export async function setUserPresenceOnline(workspace: ServerCalls): Promise<unknown> {
	sxDiag('restApi', 'setUserPresenceOnline called');
	try {
		const result = await workspace.methodCall('UserPresence:online');
		sxDiag('restApi', 'setUserPresenceOnline OK');
		return result;
	} catch (error) {
		// Anything can be thrown, even null, and destructuring that would raise a new error in
		// place of the real one. A thrown text has no `message`, so the log line falls back to the
		// value itself.
		const { message } = (error ?? {}) as { readonly message?: string };
		sxDiag('restApi', `setUserPresenceOnline ERROR: ${message ?? error}`);
		throw error;
	}
}

/** Pictures of the user at other services, by the service's name. */
export async function getAvatarSuggestion(workspace: ServerCalls): Promise<Checked<typeof avatarSuggestions>> {
	// On this older way a result of the wrong shape throws, and so differs from having no
	// suggestions.
	if (!workspace.isAtLeast('5.4.0')) {
		const pictures = await workspace.methodCallWrapper('getAvatarSuggestion');
		return checkOrThrow(avatarSuggestions, pictures, 'getAvatarSuggestion');
	}
	const schema = replyWith({ suggestions: v.optional(avatarSuggestions) });
	const { success, suggestions } = await workspace.get('users.getAvatarSuggestion', {}, schema);
	// A reply without success or suggestions counts as no pictures, so callers can go through the
	// record without testing for undefined.
	return (success && suggestions) || {};
}

/**
 * The order of the tests matters: the version comes first, then a typed address, then any web
 * address, and only then a picture to upload.
 */
export async function setAvatarFromService(
	{ data, contentType = '', service = null, url }: Avatar,
	workspace: ConnectedWorkspace
): Promise<unknown> {
	if (workspace.isBelow('8.0.0')) {
		return workspace.methodCallWrapper('setAvatarFromService', data, contentType, service);
	}
	if (service === 'url' && typeof data === 'string') return workspace.post('users.setAvatar', { avatarUrl: data });
	if (url && /^https?:\/\//.test(url)) return workspace.post('users.setAvatar', { avatarUrl: url });
	if (service === 'upload' && url) {
		return uploadUserAvatarMultipart(workspace, url, contentType || 'image/jpeg', 'avatar.jpg');
	}
	// Reached, for example, by an "upload" without a `url`, or by a service's picture that comes
	// only as `data`.
	throw new Error('Invalid avatar payload');
}

export const resetAvatar = (userId: string, workspace: ServerCalls) => workspace.post('users.resetAvatar', { userId });

export const getUsernameSuggestion = (workspace: ServerCalls) =>
	workspace.get('users.getUsernameSuggestion', {}, replyWith({ result: v.optional(v.string()) }));

export const register = (registration: Registration, workspace: ServerCalls) =>
	workspace.post('users.register', registration);

export const forgotPassword = (email: string, workspace: ServerCalls) =>
	workspace.post('users.forgotPassword', { email });

/**
 * Resolves with a reply on both ways, so callers needn't know the workspace's version. For older
 * ones, an object must fit the reply's schema or this throws, and a bare `true` becomes `{
 * success: true }`.
 */
export async function sendConfirmationEmail(email: string, workspace: ServerCalls): Promise<Reply> {
	if (workspace.isAtLeast('8.0.0')) return workspace.post('users.sendConfirmationEmail', { email });
	const result = await workspace.methodCallWrapper('sendConfirmationEmail', email);
	// Over the realtime connection the method's own result comes, or none, without a reply around it.
	return typeof result === 'object' && result
		? checkOrThrow(reply, result, 'sendConfirmationEmail')
		: { success: true };
}

export const sendEmailCode = (emailOrUsername: string, workspace: ServerCalls) =>
	workspace.post('users.2fa.sendEmailCode', { emailOrUsername });

/**
 * The user's id is taken from the workspace passed in, so the call concerns that workspace's
 * account even if another is in use by now.
 */
export const logoutOtherLocations = (workspace: ServerCalls) =>
	workspace.post('users.removeOtherTokens', { userId: workspace.user.id });

/** Takes the password's SHA-256 digest. With `confirmRelinquish` the rooms that only the user owns go to others or end. */
export const deleteOwnAccount = (password: string, confirmRelinquish: boolean, workspace: ServerCalls) =>
	workspace.post('users.deleteOwnAccount', { password, confirmRelinquish });

export const reportUser = (userId: string, description: string, workspace: ServerCalls) =>
	workspace.post('moderation.reportUser', { userId, description });
