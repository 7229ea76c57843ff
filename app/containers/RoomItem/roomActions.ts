/**
 * What the user does to a room from its row. The row of a search result knows less of the room than what is stored, so
 * that is read first.
 */

import { type ActionSheetItem, showActionSheetRef } from '@/containers/ActionSheet';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { activeDatabase } from '@/database/manager';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { getRoomTitle, isRead } from '@/helpers/rooms';
import i18n from '@/i18n';
import log from '@/lib/log';
import { hideRoom, toggleFav, toggleRead } from '@/services/rooms/roomListActions';

export const changeReadState = (rid: string) => withStored(rid, room => toggleRead(rid, isRead(room)));

export const changeFavorite = (rid: string) => withStored(rid, room => toggleFav(rid, !!room.f));

export const hide = (rid: string) => withStored(rid, room => hideRoom(rid, room.t));

/** The same actions for people who can't swipe. */
export const offerActions = (rid: string) =>
	withStored(rid, room => showActionSheetRef({ name: getRoomTitle(room), options: getRoomActionsOptions(room) }));

async function withStored(rid: string, act: (room: Subscription) => unknown): Promise<void> {
	try {
		const room = await getSubscriptionByRoomId(rid, activeDatabase());
		if (room) await act(room);
	} catch (error) {
		log(error);
	}
}

function getRoomActionsOptions(room: Subscription): ActionSheetItem[] {
	const { rid, t: type } = room;
	// Each does what it says, whatever comes in while the sheet is open.
	const wasRead = isRead(room);
	const wasFavorite = !!room.f;
	return [
		{
			title: i18n.t(wasRead ? 'Mark_unread' : 'Mark_read'),
			icon: wasRead ? 'flag' : 'check',
			testID: `action-sheet-${wasRead ? 'mark-unread' : 'mark-read'}`,
			onPress: () => toggleRead(rid, wasRead)
		},
		{
			title: i18n.t(wasFavorite ? 'Unfavorite' : 'Favorite'),
			icon: wasFavorite ? 'star-filled' : 'star',
			testID: `action-sheet-${wasFavorite ? 'unfavorite' : 'favorite'}`,
			onPress: () => toggleFav(rid, wasFavorite)
		},
		{
			title: i18n.t('Hide'),
			icon: 'unread-on-top-disabled',
			testID: 'action-sheet-hide',
			onPress: () => hideRoom(rid, type)
		}
	];
}
