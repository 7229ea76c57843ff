/** The records that the store's slices hold and its actions carry. */
import * as v from 'valibot';
import { lastMessage, roomSource, visitor } from '@/database/models/values';
import { type Checked, texts } from '@/lib/schema';
import type { SupportedVersionsDocument, SupportedVersionsMessage } from '@/lib/supportedVersions';
import { DisplayMode, SortBy } from './enums';

/** What the user has set for the whole account, on every device. */
export const accountPreferences = v.looseObject({
	convertAsciiEmoji: v.optional(v.boolean()),
	enableMobileRinging: v.optional(v.boolean()),
	showMessageInMainThread: v.optional(v.boolean()),
	alsoSendThreadToChannel: v.optional(v.string()),
	desktopNotifications: v.optional(v.string()),
	pushNotifications: v.optional(v.string()),
	emailNotificationMode: v.optional(v.string())
});

export type AccountPreferences = Checked<typeof accountPreferences>;

/** What a workspace tells the signed-in user about themselves. */
export const accountFields = v.object({
	/** Missing until a newly registered user has chosen one. */
	username: v.optional(v.string()),
	name: v.optional(v.string()),
	language: v.optional(v.string()),
	status: v.optional(v.string()),
	statusText: v.optional(v.string()),
	statusSource: v.optional(v.string()),
	customFields: v.optional(v.record(v.string(), v.unknown())),
	statusLivechat: v.optional(v.string()),
	emails: v.optional(v.array(v.looseObject({ address: v.string(), verified: v.optional(v.boolean()) }))),
	email: v.optional(v.string()),
	roles: v.optional(texts),
	avatarETag: v.optional(v.string()),
	bio: v.optional(v.string()),
	nickname: v.optional(v.string()),
	requirePasswordChange: v.optional(v.boolean())
});

export interface LoginUser extends Checked<typeof accountFields> {
	readonly id: string;
	readonly token: string;
	readonly statusExpiresAt?: string;
	readonly showMessageInMainThread?: boolean;
	readonly enableMessageParserEarlyAdoption?: boolean;
	readonly alsoSendThreadToChannel?: string;
	/** Absent until the first login since the start has brought it. */
	readonly settings?: {
		readonly profile?: Readonly<Record<string, unknown>>;
		readonly preferences?: AccountPreferences;
	};
}

/** A record to resume a session, to sign in by password, or what an external login handed over. */
export type LoginCredentials =
	| { readonly resume: string }
	| { readonly user: string; readonly password: string }
	| Readonly<Record<string, unknown>>;

/** How the workspace describes a service by which people may sign in. */
export const sentLoginService = v.looseObject({
	_id: v.optional(v.string()),
	name: v.optional(v.string()),
	service: v.optional(v.string()),
	custom: v.optional(v.boolean()),
	showButton: v.optional(v.boolean()),
	buttonColor: v.optional(v.string()),
	buttonLabelColor: v.optional(v.string()),
	buttonLabelText: v.optional(v.string()),
	hideButtonOnMobile: v.optional(v.boolean()),
	clientId: v.optional(v.string()),
	serverURL: v.optional(v.string()),
	authorizePath: v.optional(v.string()),
	scope: v.optional(v.string()),
	clientConfig: v.optional(v.looseObject({ provider: v.optional(v.string()) }))
});

export interface LoginService extends Checked<typeof sentLoginService> {
	readonly name: string;
	readonly authType: 'oauth' | 'oauth_custom' | 'saml' | 'cas' | 'apple';
}

export interface Presence {
	readonly status: string;
	readonly statusText?: string;
	readonly statusSource?: string;
	readonly statusExpiresAt?: string;
}

export interface CustomEmoji {
	readonly name: string;
	readonly extension: string;
}

export const publicUserRoles = v.looseObject({ username: v.string(), roles: texts });

export type PublicUserRoles = Checked<typeof publicUserRoles>;

export interface SupportedVersionsState {
	readonly status: 'supported' | 'warn' | 'expired';
	readonly message?: SupportedVersionsMessage;
	/** The texts of the message. */
	readonly i18n?: SupportedVersionsDocument['i18n'];
	readonly expiration?: string;
}

/** How the rooms list is sorted and drawn on this device. */
export const sortPreferences = v.object({
	sortBy: v.enum(SortBy),
	groupByType: v.boolean(),
	showFavorites: v.boolean(),
	showUnread: v.boolean(),
	showAvatar: v.boolean(),
	displayMode: v.enum(DisplayMode)
});

export type SortPreferencesState = Checked<typeof sortPreferences>;

export interface TroubleshootingNotificationState {
	readonly deviceNotificationEnabled: boolean;
	readonly pushGatewayEnabled: boolean;
	readonly defaultPushGateway: boolean;
	readonly issuesWithNotifications: boolean;
}

export interface SelectedUser {
	readonly _id: string;
	/** The user name, by which the record is found. */
	readonly name: string;
	readonly fname?: string;
}

/** A room to leave or delete. */
export interface RoomToRemove {
	readonly rid: string;
	readonly t: string;
	readonly teamId?: string;
}

export interface LivechatTransfer {
	readonly roomId: string;
	readonly userId?: string;
	readonly departmentId?: string;
}

/** A room just created, as the workspace returned it. */
export interface CreatedRoom {
	readonly rid: string;
	readonly t?: string;
	readonly name?: string;
	readonly fname?: string;
	readonly prid?: string | null;
	readonly [field: string]: unknown;
}

export interface NewRoom {
	readonly name: string;
	/** User names. */
	readonly users: readonly string[];
	/** True for a private room. */
	readonly type: boolean;
	readonly readOnly: boolean;
	readonly broadcast: boolean;
	readonly encrypted: boolean;
	readonly teamId?: string;
}

export type NewChannel =
	| (NewRoom & { readonly isTeam: boolean; readonly group?: undefined })
	/** A direct message with everybody in the selection. */
	| { readonly group: true };

export interface NewDiscussion {
	readonly prid: string;
	readonly pmid?: string;
	readonly t_name: string;
	readonly reply: string;
	readonly users: readonly string[];
	readonly encrypted?: boolean;
}

export interface Invite {
	/** The room into which it lets people. */
	readonly rid: string;
	readonly url: string;
	/** Empty when it is good for ever. */
	readonly expires: string;
	/** 0 for any number. */
	readonly maxUses: number;
	readonly uses: number;
}

/** A customer's chat waiting in the queue. Everything is kept as the workspace sent it. */
export const inquiry = v.looseObject({
	_id: v.string(),
	rid: v.string(),
	t: v.optional(v.string()),
	status: v.optional(v.string()),
	name: v.optional(v.string()),
	fname: v.optional(v.string()),
	/** Who asks. */
	v: v.optional(visitor),
	source: v.optional(roomSource),
	lastMessage: v.nullish(lastMessage)
});

export type Inquiry = Checked<typeof inquiry>;

/** With which devices somebody enters a conference. */
export interface ConferenceDevices {
	readonly cam: boolean;
	readonly mic: boolean;
}

export interface VideoConfCall extends Partial<ConferenceDevices> {
	readonly callId: string;
	readonly rid: string;
	/** The other party's. */
	readonly uid: string;
	/** The user rings somebody, is rung up, or one of the two has accepted and the conference is about to open. */
	readonly action: 'calling' | 'call' | 'accepted';
	/** Begun by the user on this device. */
	readonly isOwn?: boolean;
}

/** What one side of a call tells the other. */
export const videoConfMessage = v.looseObject({
	action: v.string(),
	params: v.looseObject({ uid: v.string(), rid: v.string(), callId: v.string() })
});

export type VideoConfMessage = Checked<typeof videoConfMessage>;

/** The stream's event about a call, whose first argument is the whole message. */
export interface VideoConfEvent {
	readonly action: VideoConfMessage;
	readonly params: unknown;
}

export interface VideoConfStart extends ConferenceDevices {
	readonly direct: boolean;
	readonly rid: string;
	readonly uid?: string;
}

/** A message whose author is to be answered in private. */
export interface BroadcastMessage {
	readonly id: string;
	readonly u?: { readonly _id?: string; readonly username?: string; readonly name?: string };
}

/** A push about a conference call, and what the user chose to do with it. */
export const videoConfPush = v.looseObject({
	event: v.optional(v.string()),
	host: v.optional(v.string()),
	rid: v.optional(v.string()),
	callId: v.optional(v.string()),
	caller: v.optional(v.looseObject({ _id: v.optional(v.string()) })),
	token: v.optional(v.string())
});

export type VideoConfPush = Checked<typeof videoConfPush>;

/** A voice call that the user has accepted on the device, but that the app in use can't just go on with. */
export interface AcceptedCall {
	/** The workspace's address. */
	readonly host?: string;
	readonly callId?: string;
	/** The other party's. */
	readonly username?: string;
	/** The device has taken the call, and the app couldn't answer it. */
	readonly voipAcceptFailed?: boolean;
}
