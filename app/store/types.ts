/** The records that the store's slices hold and its actions carry. */
import type { DisplayMode, SortBy } from './enums';

/** What the user has set for the whole account, on every device. */
export interface AccountPreferences {
	readonly convertAsciiEmoji?: boolean;
	readonly enableMobileRinging?: boolean;
	readonly showMessageInMainThread?: boolean;
	readonly alsoSendThreadToChannel?: string;
	readonly [name: string]: unknown;
}

/** The user who is signed in, as the login returns the record. */
export interface LoginUser {
	readonly id: string;
	readonly token: string;
	/** Missing until a newly registered user has chosen one. */
	readonly username?: string;
	readonly name?: string;
	readonly language?: string;
	readonly status?: string;
	readonly statusText?: string;
	readonly statusSource?: string;
	readonly statusExpiresAt?: string;
	readonly customFields?: Readonly<Record<string, string>>;
	readonly statusLivechat?: string;
	readonly emails?: readonly { readonly address: string; readonly verified?: boolean }[];
	readonly email?: string;
	readonly roles?: readonly string[];
	readonly avatarETag?: string;
	readonly showMessageInMainThread?: boolean;
	readonly enableMessageParserEarlyAdoption?: boolean;
	readonly alsoSendThreadToChannel?: string;
	readonly bio?: string;
	readonly nickname?: string;
	readonly requirePasswordChange?: boolean;
	/** Not part of the login's answer: absent until the user's own record brings it. */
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

/** A service by which the workspace lets people sign in, as the workspace describes it. */
export interface LoginService {
	readonly _id?: string;
	readonly name: string;
	readonly service?: string;
	readonly authType: 'oauth' | 'oauth_custom' | 'saml' | 'cas' | 'apple';
	readonly buttonColor?: string;
	readonly buttonLabelColor?: string;
	readonly buttonLabelText?: string;
	readonly hideButtonOnMobile?: boolean;
	readonly clientId?: string;
	readonly serverURL?: string;
	readonly authorizePath?: string;
	readonly scope?: string;
	readonly clientConfig?: { readonly provider?: string };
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

export interface PublicUserRoles {
	readonly username: string;
	readonly roles: readonly string[];
}

interface SupportedVersionsMessage {
	readonly remainingDays: number;
	readonly title?: string;
	readonly subtitle?: string;
	readonly description?: string;
	readonly params?: Readonly<Record<string, string | number>>;
	readonly link?: string;
	readonly type?: string;
}

export interface SupportedVersionsState {
	readonly status: 'supported' | 'warn' | 'expired';
	readonly message?: SupportedVersionsMessage;
	/** The texts of the message, by language and message key. */
	readonly i18n?: Readonly<Record<string, Readonly<Record<string, string>>>>;
	readonly expiration?: string;
}

/** How the rooms list is sorted and drawn on this device. */
export interface SortPreferencesState {
	readonly sortBy: SortBy;
	readonly groupByType: boolean;
	readonly showFavorites: boolean;
	readonly showUnread: boolean;
	readonly showAvatar: boolean;
	readonly displayMode: DisplayMode;
}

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
	readonly url: string;
	readonly expires: string;
	readonly maxUses: number;
	readonly uses: number;
}

/** A customer's chat waiting in the queue, as the workspace sent it. */
export interface Inquiry {
	readonly _id: string;
	readonly rid?: string;
	readonly status?: string;
	readonly name?: string;
	readonly fname?: string;
	readonly t?: string;
	readonly v?: Readonly<Record<string, unknown>>;
	readonly [field: string]: unknown;
}

export interface VideoConfCall {
	readonly callId: string;
	readonly rid: string;
	readonly uid: string;
	readonly action: string;
}

export interface VideoConfMessage {
	readonly action: string;
	readonly params: { readonly uid: string; readonly rid: string; readonly callId: string };
}

export interface VideoConfStart {
	readonly cam: boolean;
	readonly mic: boolean;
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
export interface VideoConfPush {
	readonly event?: string;
	readonly host?: string;
	readonly rid?: string;
	readonly callId?: string;
	readonly caller?: { readonly _id?: string };
	readonly token?: string;
	readonly [field: string]: unknown;
}
