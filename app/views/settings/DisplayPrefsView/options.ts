/*
 * Describes the rows of the display preferences as data: what a row shows, whether it is on, and
 * what a press changes. Two builders make the rows, one for values that exclude each other and one
 * for booleans, and the table at the end groups them under titles. Nothing here touches the store;
 * the functions take the preferences as an argument and return a partial state for the caller to
 * apply.
 */
import type * as List from '@/containers/List';
import type { MessageKey } from '@/i18n';
import { type EventName, events } from '@/lib/events';
import { DisplayMode, SortBy } from '@/store/enums';
import type { SortPreferencesState } from '@/store/types';

interface Row {
	readonly title: MessageKey;
	readonly icon: List.IconProps['name'];
	readonly testID: string;
	/** Of the switch in the row. */
	readonly switchTestID?: string;
	readonly event: EventName;
}

export interface Option extends Row {
	readonly role: 'radio' | 'checkbox' | 'switch';
	readonly isOn: (preferences: SortPreferencesState) => boolean;
	/** What a press changes. */
	readonly press: (preferences: SortPreferencesState) => Partial<SortPreferencesState>;
}

/**
 * Makes one row of a group that shares a key. The row is on when the stored value equals its own,
 * so rows with different values are never on together. With sortBy at Activity, pressing the name
 * row gives { sortBy: SortBy.Alphabetical }; pressing the activity row gives the same value again.
 */
const choice = <Key extends 'displayMode' | 'sortBy'>(
	key: Key,
	value: SortPreferencesState[Key],
	row: Row
): Option => ({
	...row,
	role: 'radio',
	isOn: preferences => preferences[key] === value,
	press: () => ({ [key]: value })
});

type Flag = 'showAvatar' | 'showUnread' | 'showFavorites' | 'groupByType';

const flag = (key: Flag, role: 'checkbox' | 'switch', row: Row): Option => ({
	...row,
	role,
	isOn: preferences => preferences[key],
	// Needs the preferences of the moment, since it turns the flag round: showUnread false gives {
	// showUnread: true }. The other flags aren't mentioned, so several can be on at once.
	press: preferences => ({ [key]: !preferences[key] })
});

export const sections: readonly { readonly title: MessageKey; readonly options: readonly Option[] }[] = [
	{
		title: 'Display',
		options: [
			choice('displayMode', DisplayMode.Expanded, {
				title: 'Expanded',
				icon: 'view-extended',
				testID: 'display-pref-view-expanded',
				event: events.DP_DISPLAY_EXPANDED
			}),
			choice('displayMode', DisplayMode.Condensed, {
				title: 'Condensed',
				icon: 'view-medium',
				testID: 'display-pref-view-condensed',
				event: events.DP_DISPLAY_CONDENSED
			}),
			flag('showAvatar', 'switch', {
				title: 'Avatars',
				icon: 'avatar',
				testID: 'display-pref-view-avatars',
				switchTestID: 'display-pref-view-avatar-switch',
				event: events.DP_TOGGLE_AVATAR
			})
		]
	},
	{
		title: 'Sort_by',
		options: [
			choice('sortBy', SortBy.Activity, {
				title: 'Activity',
				icon: 'clock',
				testID: 'display-pref-view-activity',
				event: events.DP_SORT_CHANNELS_BY_ACTIVITY
			}),
			choice('sortBy', SortBy.Alphabetical, {
				title: 'Name',
				icon: 'sort-az',
				testID: 'display-pref-view-name',
				event: events.DP_SORT_CHANNELS_BY_NAME
			})
		]
	},
	{
		title: 'Group_by',
		options: [
			flag('showUnread', 'checkbox', {
				title: 'Unread_on_top',
				icon: 'flag',
				testID: 'display-pref-view-unread',
				event: events.DP_GROUP_CHANNELS_BY_UNREAD
			}),
			flag('showFavorites', 'checkbox', {
				title: 'Favorites',
				icon: 'star',
				testID: 'display-pref-view-favorites',
				event: events.DP_GROUP_CHANNELS_BY_FAVORITE
			}),
			flag('groupByType', 'checkbox', {
				title: 'Types',
				icon: 'group-by-type',
				testID: 'display-pref-view-types',
				event: events.DP_GROUP_CHANNELS_BY_TYPE
			})
		]
	}
];
