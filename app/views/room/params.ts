/** What the screens of this area are opened with. */

import type { Attachment } from '@/database/models/values';
import type { MessageRecord } from '@/database/models/workspace/MessageRecord';
import type { RoomItem } from '@/services/rooms/goRoom';
import type { ModalData } from '@/ui-kit/interactions';
import type { Form, FormEvent } from '@/ui-kit/openForms';
import type { Filled } from './ModalBlockView/formValues';

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		RoomView: RoomViewParams | undefined;
		AttachmentView: AttachmentViewParams;
		ForwardMessageView: { readonly message: MessageRecord };
		ModalBlockView: ModalBlockViewParams;
		ReadReceiptsView: { readonly messageId: string };
	}
}

export interface ModalBlockViewParams {
	readonly data: ModalData;
	/** The step before, whose sending has led to this one. */
	readonly previous?: Form;
	/** The form had closed already when the app answered. */
	readonly reopened?: { readonly filled: Filled; readonly event: FormEvent };
}

export interface AttachmentViewParams {
	readonly attachment: Attachment;
	/** The room, and the thread if any, through whose pictures the user may go on. */
	readonly rid?: string;
	readonly tmid?: string;
}

/** How a room's screen is opened. All of it holds for the screen's life, except for the two places to jump to. */
export interface RoomViewParams {
	/** Without it the screen is the empty pane beside the rooms list. */
	readonly rid?: string;
	/** The letter of the room's type, or "thread". */
	readonly t?: string;
	/** The first message of the thread to show. */
	readonly tmid?: string;
	/** Of the room, or of the thread. */
	readonly name?: string;
	readonly fname?: string;
	readonly prid?: string | null;
	/** What is known of a room that isn't stored, or of the room of a thread. */
	readonly room?: RoomItem;
	/** The other person of a direct message. */
	readonly roomUserId?: string | null;
	/** The customer that an omnichannel room belongs to. */
	readonly visitor?: object | null;
	/** A message of another room that the first message here answers. */
	readonly messageId?: string;
	readonly jumpToMessageId?: string;
	readonly jumpToThreadId?: string;
	/** A prepared answer to put into the composer. */
	readonly usedCannedResponse?: string;
}

export interface OpenRoomParams extends RoomViewParams {
	readonly rid: string;
}
