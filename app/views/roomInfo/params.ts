/** What the screens of this area are opened with: all that is about one room as a whole, or about one of its people. */

import type { RoomFields } from '@/database/models/workspace/Subscription';
import type { MessageKey } from '@/i18n';
import type { UserInfo } from '@/server/calls/users';

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		RoomActionsView: RoomActionsViewParams;
		RoomInfoView: RoomInfoViewParams;
		RoomInfoEditView: { readonly rid: string };
		RoomMembersView: { readonly rid: string; readonly room: KnownRoom; readonly joined: boolean };
		InviteUsersView: { readonly rid: string };
		InviteUsersEditView: { readonly rid: string };
		ReportUserView: { readonly userId: string; readonly username: string; readonly name?: string };
		SelectListView: SelectListViewParams;
		ThreadMessagesView: { readonly rid: string; readonly t: string };
		SearchMessagesView: SearchMessagesViewParams;
		DiscussionsView: { readonly rid: string; readonly t: string };
		MessagesView: { readonly rid: string; readonly t: string; readonly name: MessageListName };
		AutoTranslateView: { readonly rid: string; readonly room: KnownRoom };
		NotificationPrefView: { readonly rid: string; readonly room: KnownRoom };
	}
}

export type MessageListName = 'Files' | 'Mentions' | 'Starred' | 'Pinned';

export interface SearchMessagesViewParams {
	readonly rid: string;
	/** The letter of the room's type. */
	readonly t?: string;
	readonly showCloseModal?: boolean;
}

/** A room as the caller holds it: what its row held at one moment, or what a server told of it. */
export interface KnownRoom extends RoomFields {
	readonly rid: string;
	/** Only a stored room has one. */
	readonly id?: string;
}

export interface RoomActionsViewParams {
	readonly rid: string;
	/** The letter of the room's type. */
	readonly t: string;
	readonly room?: KnownRoom;
	/** The other person of a direct message. */
	readonly member?: Partial<UserInfo>;
	readonly joined?: boolean;
	readonly omnichannelPermissions?: OmnichannelPermissions;
}

/** What the user may do with a customer's chat. */
export interface OmnichannelPermissions {
	readonly canForwardGuest?: boolean;
	readonly canReturnQueue?: boolean;
	readonly canViewCannedResponse?: boolean;
	readonly canPlaceLivechatOnHold?: boolean;
}

export interface RoomInfoViewParams {
	/** Of the room. For a person picked from a message it is the person's id. */
	readonly rid: string;
	/** The letter of the room's type; "d" shows a person. */
	readonly t: string;
	/** The room from which the screen was opened. */
	readonly fromRid?: string;
	readonly member?: Partial<UserInfo>;
	readonly room?: KnownRoom;
	readonly showCloseModal?: boolean;
	/** The person is the signed-in user. */
	readonly itsMe?: boolean;
}

/** A room or a team to pick. */
export interface SelectListItem {
	/** Handed on when the row is picked. */
	readonly rid: string;
	readonly name?: string;
	readonly t?: string;
	readonly teamId?: string;
	readonly teamMain?: boolean | null;
	/** The row can't be picked; a press on it says why. */
	readonly alert?: boolean;
}

export interface SelectListViewParams {
	readonly title: MessageKey;
	readonly infoText?: MessageKey;
	readonly data?: readonly SelectListItem[];
	/** Gets the `rid` of each picked row, in the order in which they were picked. */
	readonly nextAction: (selected: string[]) => void;
	readonly showAlert?: () => void;
	readonly isSearch?: boolean;
	readonly onSearch?: (text: string) => Promise<readonly SelectListItem[] | undefined>;
	/** One row can be picked instead of several. */
	readonly isRadio?: boolean;
}
