/** What the screens of this area are opened with. */
import type { MessageRecord } from '@/database/models/workspace/MessageRecord';
import type { RoomItem } from '@/services/rooms/goRoom';

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		NewMessageView: undefined;
		SelectedUsersView: SelectedUsersViewParams | undefined;
		CreateChannelView: CreateChannelViewParams | undefined;
		CreateDiscussionView: CreateDiscussionViewParams | undefined;
	}
}

/** The people picked stand in the store, under `selectedUsers`, until the screen is left. */
export interface SelectedUsersViewParams {
	readonly title?: string;
	/** Of the button that goes on. */
	readonly buttonText?: string;
	/** Goes on with the people picked. */
	readonly nextAction?: () => void;
	/** More than two: it is a conversation of that many people, the user being one of them. */
	readonly maxUsers?: number;
	/** Whether one may go on although `maxUsers` allows no group. */
	readonly showButton?: boolean;
	/** Whether one may go on without picking anybody; so it is unless this is false. */
	readonly showSkipText?: boolean;
}

export interface CreateChannelViewParams {
	readonly isTeam?: boolean;
	/** The team that the new channel belongs to. */
	readonly teamId?: string;
}

export interface CreateDiscussionViewParams {
	/** The discussion begins with it. */
	readonly message?: MessageRecord;
	/** The room that it belongs to. */
	readonly channel?: RoomItem;
	readonly showCloseModal?: boolean;
}
