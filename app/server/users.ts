/** Calls about people and the signed-in user's account. They catch nothing: whoever calls knows what to say. */
import { sxDiag } from '@/lib/log';
import { store } from '@/store/holder';
import type { AccountPreferences, PublicUserRoles } from '@/store/types';
import { isServerAtLeast, isServerBelow } from './isServerAtLeast';
import type { Reply } from './reply';
import { Sdk } from './service';
import { uploadUserAvatarMultipart } from './userAvatar';

export interface UserInfo {
	readonly _id: string;
	readonly username?: string;
	readonly name?: string;
	readonly [field: string]: unknown;
}

interface UserSelector {
	readonly term: string;
	/** The user names to leave out. */
	readonly exceptions?: readonly string[];
	/** What the server tests each user for. */
	readonly conditions?: Readonly<Record<string, unknown>>;
}

interface AvatarSuggestion {
	readonly url: string;
	readonly blob: string;
	readonly contentType: string;
}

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
	readonly [customField: string]: unknown;
}

export const getUserInfo = (userId: string) => Sdk.get<Reply & { user: UserInfo }>('users.info', { userId });

export const usersAutoComplete = (selector: UserSelector) =>
	Sdk.get<Reply & { items: UserInfo[] }>('users.autocomplete', { selector });

/** The people with a role that their messages show, or false when the workspace doesn't tell. */
export async function getUsersRoles(): Promise<readonly PublicUserRoles[] | false> {
	if (isServerAtLeast('7.10.0')) {
		const reply = await Sdk.get<Reply & { users: PublicUserRoles[] }>('roles.getUsersInPublicRoles');
		return reply.success && reply.users;
	}
	const roles = await Sdk.methodCall<PublicUserRoles[]>('getUserRoles');
	return Array.isArray(roles) && roles;
}

export const getUserPreferences = (userId: string) =>
	Sdk.get<Reply & { preferences: AccountPreferences }>('users.getPreferences', { userId });

export const setUserPreferences = (userId: string, data: AccountPreferences) =>
	Sdk.post<Reply>('users.setPreferences', { userId, data });

export const saveUserPreferences = (data: AccountPreferences) => Sdk.post<Reply>('users.setPreferences', { data });

export const saveUserProfile = (data: object, customFields?: object) =>
	Sdk.post<Reply & { user: UserInfo }>('users.updateOwnBasicInfo', { data, customFields });

export const setPassword = (newPassword: string): Promise<unknown> =>
	isServerAtLeast('7.10.0') ? saveUserProfile({ newPassword }) : Sdk.methodCall('setUserPassword', newPassword);

/** With null the status has no end; without an expiry the workspace decides. */
export const setUserStatus = (status: string, message: string, expiresAt?: string | null) =>
	Sdk.post<Reply>('users.setStatus', { status, message, expiresAt });

export const setUserPresenceAway = () => Sdk.methodCall('UserPresence:away');

export async function setUserPresenceOnline(): Promise<unknown> {
	sxDiag('restApi', 'setUserPresenceOnline called');
	try {
		const result = await Sdk.methodCall('UserPresence:online');
		sxDiag('restApi', 'setUserPresenceOnline OK');
		return result;
	} catch (error) {
		const { message } = (error ?? {}) as { readonly message?: string };
		sxDiag('restApi', `setUserPresenceOnline ERROR: ${message ?? error}`);
		throw error;
	}
}

/** Pictures of the user at other services, by the service's name. */
export async function getAvatarSuggestion(): Promise<Readonly<Record<string, AvatarSuggestion>>> {
	if (!isServerAtLeast('5.4.0')) return Sdk.methodCallWrapper<Record<string, AvatarSuggestion>>('getAvatarSuggestion');
	const reply = await Sdk.get<Reply & { suggestions?: Record<string, AvatarSuggestion> }>('users.getAvatarSuggestion');
	return (reply.success && reply.suggestions) || {};
}

export async function setAvatarFromService({ data, contentType = '', service = null, url }: Avatar): Promise<unknown> {
	if (isServerBelow('8.0.0')) {
		return Sdk.methodCallWrapper('setAvatarFromService', data, contentType, service);
	}
	if (service === 'url' && typeof data === 'string') return Sdk.post<Reply>('users.setAvatar', { avatarUrl: data });
	if (url && /^https?:\/\//.test(url)) return Sdk.post<Reply>('users.setAvatar', { avatarUrl: url });
	if (service === 'upload' && url) return uploadUserAvatarMultipart(url, contentType || 'image/jpeg', 'avatar.jpg');
	throw new Error('Invalid avatar payload');
}

export const resetAvatar = (userId: string) => Sdk.post<Reply>('users.resetAvatar', { userId });

export const getUsernameSuggestion = () => Sdk.get<Reply & { result: string }>('users.getUsernameSuggestion');

export const register = (registration: Registration) => Sdk.post<Reply>('users.register', registration);

export const forgotPassword = (email: string) => Sdk.post<Reply>('users.forgotPassword', { email });

export async function sendConfirmationEmail(email: string): Promise<Partial<Reply>> {
	if (isServerAtLeast('8.0.0')) return Sdk.post<Reply>('users.sendConfirmationEmail', { email });
	const result = await Sdk.methodCallWrapper<Reply | true>('sendConfirmationEmail', email);
	// Over the realtime connection the method's own result comes, without a reply around it.
	return result === true ? { success: true } : result;
}

export const sendEmailCode = (emailOrUsername: string) =>
	Sdk.post<Reply>('users.2fa.sendEmailCode', { emailOrUsername });

export const logoutOtherLocations = () =>
	Sdk.post<Reply>('users.removeOtherTokens', { userId: store.getState().login.user.id });

/** Takes the password's SHA-256 digest. With `confirmRelinquish` the rooms that only the user owns go to others or end. */
export const deleteOwnAccount = (password: string, confirmRelinquish = false) =>
	Sdk.post<Reply>('users.deleteOwnAccount', { password, confirmRelinquish });

export const reportUser = (userId: string, description: string) =>
	Sdk.post<Reply>('moderation.reportUser', { userId, description });
