/**
 * What a row shows of its room. A database record changes in place and at every turn; the row redraws only when one of
 * these values has become another.
 */
import { Model } from '@nozbe/watermelondb';
import { useMemo, useSyncExternalStore } from 'react';
import { shallowEqual } from 'react-redux';
import type { RoomFields } from '@/database/models/workspace/Subscription';
import { formatDate, formatDateAccessibility } from '@/helpers/dates';
import { onDayChange } from '@/helpers/dayChange';
import {
	getRoomAvatar,
	getRoomTitle,
	getUidDirectMessage,
	isGroupChat,
	isInviteSubscription,
	isRead
} from '@/helpers/rooms';
import { onLanguageSwitch } from '@/i18n';
import { SubscriptionType } from '@/store/enums';
import { formatLastMessage } from './formatLastMessage';

/** A stored subscription, or as much as a search or the workspace told of a room. */
export interface ListedRoom extends RoomFields {
	readonly rid: string;
	readonly t: string;
	/** Found by the workspace alone: a room to join, or a person to write to, whose id this then is. */
	readonly search?: boolean;
	readonly _id?: string;
}

/** For whom the row is, and how they want to read it. */
export interface Reader {
	/** The signed-in user's name. */
	username?: string;
	useRealName?: boolean;
	showLastMessage?: boolean;
}

export type RoomRow = ReturnType<typeof describeRoom>;

export function useRoomRow(room: ListedRoom, { username, useRealName, showLastMessage }: Reader): RoomRow {
	const { subscribe, read } = useMemo(
		() => followRoom(room, { username, useRealName, showLastMessage }),
		[room, username, useRealName, showLastMessage]
	);
	return useSyncExternalStore(subscribe, read);
}

function followRoom(room: ListedRoom, reader: Reader) {
	let last: RoomRow | undefined;
	let lastShown: object = {};
	// React reads several times for each drawing, and a record takes its columns apart each time.
	let isCurrent = false;
	return {
		subscribe(onChange: () => void): () => void {
			// It may have changed between the drawing and now.
			isCurrent = false;
			const lookAgain = () => {
				isCurrent = false;
				onChange();
			};
			const stops = [
				onDayChange(lookAgain),
				onLanguageSwitch(lookAgain),
				room instanceof Model ? room.experimentalSubscribe(lookAgain) : undefined
			];
			return () => {
				for (const stop of stops) stop?.();
			};
		},
		read(): RoomRow {
			if (last && isCurrent) return last;
			isCurrent = true;
			const current = describeRoom(room);
			// Of the last message only a summary shows.
			const shown = { ...current, lastMessage: formatLastMessage({ ...reader, ...current }) };
			if (last && shallowEqual(lastShown, shown)) return last;
			lastShown = shown;
			last = current;
			return current;
		}
	};
}

function describeRoom(room: ListedRoom) {
	const { t: type, tunread } = room;
	// An empty column reads as the year 1970.
	const updatedAt = room.roomUpdatedAt?.getTime();
	const isOmnichannel = type === SubscriptionType.OMNICHANNEL;
	const hasNews = room.alert || !!tunread?.length;
	return {
		rid: room.rid,
		type,
		prid: room.prid,
		name: getRoomTitle(room),
		avatar: getRoomAvatar(room),
		/** The other person of a direct message. */
		userId: type === SubscriptionType.DIRECT && !isGroupChat(room) ? otherPerson(room) : null,
		isGroupChat: isGroupChat(room),
		teamMain: room.teamMain,
		isInvited: isInviteSubscription(room),
		isRead: isRead(room),
		favorite: !!room.f,
		alert: hasNews,
		/** Of a customer; people of the workspace have a presence that the row follows. */
		status: isOmnichannel ? (room.visitor?.status ?? 'offline') : null,
		sourceType: isOmnichannel ? room.source : undefined,
		abacAttributes: room.abacAttributes,
		date: updatedAt ? formatDate(updatedAt) : '',
		accessibilityDate: updatedAt ? formatDateAccessibility(updatedAt) : '',
		lastMessage: room.lastMessage,
		unread: room.unread ?? 0,
		userMentions: room.userMentions,
		groupMentions: room.groupMentions,
		tunread,
		tunreadUser: room.tunreadUser,
		tunreadGroup: room.tunreadGroup,
		hideUnreadStatus: !!room.hideUnreadStatus,
		hideMentionStatus: !!room.hideMentionStatus
	};
}

const otherPerson = (room: ListedRoom) => (room.search ? room._id : getUidDirectMessage(room));
