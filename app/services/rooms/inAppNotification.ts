/** What the app tells of while it is open, as a banner over whatever the user is doing. */
import type { ComponentType } from 'react';
import * as v from 'valibot';
import { encryptedContent, person } from '@/database/models/values';
import { type Checked, line, title } from '@/lib/schema';
import EventEmitter from '@/lib/signals/EventEmitter';
import type { ServerSubscription } from '@/server/calls/rooms';

const text = v.optional(v.string());

export const notifiedMessage = v.looseObject({
	t: text,
	msg: text,
	message: text,
	content: v.nullish(encryptedContent)
});

/** A workspace's word that there is a message for the user. How a banner looks and behaves is not for a workspace to say. */
export const messageNotification = v.object({
	title: v.optional(line),
	text: v.optional(title),
	payload: v.looseObject({
		/** The message's. */
		_id: text,
		rid: v.string(),
		/** The thread in which it stands. */
		tmid: text,
		/** The room's. */
		name: v.optional(title),
		/** The letter of the room's type. */
		type: text,
		/** The parent room of a discussion. */
		prid: text,
		sender: v.optional(v.partial(person)),
		message: v.optional(notifiedMessage)
	})
});

export interface InAppNotificationEvent extends Partial<Checked<typeof messageNotification>> {
	/** What the picture is drawn from: a user's or a room's name. */
	readonly avatar?: string;
	/** The address of the workspace, when it isn't the one in use. */
	readonly server?: string;
	/** Its workspace is behind the screen lock, so it names neither people nor rooms. */
	readonly isCovered?: boolean;
	/** Shown in place of the usual row. */
	readonly customComponent?: ComponentType<{ readonly notification: InAppNotificationEvent }>;
	/** How long it shows, in milliseconds. */
	readonly customTime?: number;
	/** Shows although it is about no message. */
	readonly customNotification?: boolean;
	readonly hideOnPress?: boolean;
	readonly swipeEnabled?: boolean;
	/** Something has gone wrong, and messages don't take its place. */
	readonly isWarning?: boolean;
	/** Of a call that rings, with its room and who calls. */
	readonly callId?: string;
	readonly rid?: string;
	readonly uid?: string;
}

/** The kind of what tells of a voice call, beside those of messages. */
export const VOICE_CALL = 'voice-call';

export const INAPP_NOTIFICATION_EMITTER = 'NotificationInApp';

declare module '@/lib/signals/EventEmitter' {
	interface AppEvents {
		NotificationInApp: [InAppNotificationEvent];
		/**
		 * There is nothing unread in the room any more, wherever that was read. What has come in from a certain time on, by the
		 * clock of `performance`, may not have been seen.
		 */
		ROOM_READ: [{ readonly server: string; readonly rid: string; readonly unseenSince?: number }];
	}
}

/** What has been shown of its messages may go then. */
export function announceIfRead({ rid, alert, unread }: ServerSubscription, server: string, unseenSince?: number): void {
	if (!alert && !unread) EventEmitter.emit('ROOM_READ', { server, rid, unseenSince });
}
