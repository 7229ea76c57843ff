/** What the screens of this area are opened with: those for customers' chats. */

import type { CannedResponse } from '@/server/calls/livechat';
import type { ServerRoom } from '@/server/calls/rooms';
import type { UserInfo } from '@/server/calls/users';
import type { KnownRoom } from '@/views/roomInfo/params';

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		QueueListView: undefined;
		ForwardLivechatView: { readonly rid: string };
		PickerView: PickerViewParams;
		/** The customer as the workspace describes them. */
		LivechatEditView: { readonly room: LivechatRoom; readonly roomUser: Partial<UserInfo> };
		CannedResponsesListView: { readonly rid?: string };
		CannedResponseDetail: { readonly cannedResponse: ListedResponse; readonly room?: KnownRoom };
	}
}

export type LivechatRoom = KnownRoom & Pick<ServerRoom, 'sms'>;

export interface ListedResponse extends CannedResponse {
	/** With whom it is shared, as people call that. */
	readonly scopeName?: string;
}

export interface PickerOption {
	/** Shown as it stands. */
	readonly label: string;
	readonly value: string;
}

export interface PickerViewParams {
	readonly title?: string;
	/** What is chosen now. */
	readonly value?: string;
	/** Gives the options that fit the text, from this place on, and how many there are. Without that number these are all. */
	readonly onSearch: (
		text: string,
		offset: number
	) => Promise<{ readonly data: readonly PickerOption[]; readonly total?: number }>;
	/** Runs once the picker is closed. */
	readonly onChangeValue: (value: string) => void;
}
