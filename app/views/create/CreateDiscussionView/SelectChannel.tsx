/*
 * Lets the user pick the room that a new discussion will hang under. The offered rooms come from
 * the local search: once on mount, again when the workspace changes and again whenever the picker
 * closes. Typed text takes a separate path, whose results go straight to the picker without
 * touching the stored list. Both paths build their options with the same mapping, so the caller
 * gets the whole room back and not just an id.
 */
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRoomAvatarUrl } from '@/containers/Avatar/useRoomAvatarUrl';
import { MultiSelect, type SelectOption } from '@/containers/MultiSelect';
import { FieldLabel } from '@/containers/TextInput/FieldLabel';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import log from '@/lib/log';
import { useWorkspace } from '@/server/useWorkspace';
import { type Found, searchLocal } from '@/services/rooms/search';

interface SelectChannelProps<Room> {
	initial?: Room;
	onChannelSelect: (room: Room) => void;
}

/** The room that the discussion will belong to: any but a conversation of two. */
export function SelectChannel({ initial, onChannelSelect }: SelectChannelProps<Found>) {
	const workspace = useWorkspace();
	const pictureOf = useRoomAvatarUrl();
	const [rooms, setRooms] = useState<readonly Found[]>([]);

	const toOption = (room: Found): SelectOption<Found> => ({
		value: room,
		text: getRoomTitle(room),
		imageUrl: pictureOf(room)
	});
	const find = (text: string) => searchLocal({ text, filterUsers: false }, workspace);

	const load = useCallback(() => {
		// If the search fails, the error is logged and the rooms loaded before stay on offer.
		searchLocal({ filterUsers: false }, workspace).then(setRooms).catch(log);
	}, [workspace]);
	useEffect(load, [load]);

	const label = i18n.t('Parent_channel_or_group');
	return (
		<View style={styles.block}>
			<FieldLabel label={label} required />
			<MultiSelect
				options={rooms.map(toOption)}
				value={initial && [toOption(initial)]}
				placeholder={i18n.t('Select_a_Channel')}
				onChange={onChannelSelect}
				onSearch={async text => (await find(text)).map(toOption)}
				// Rooms come and go while the form is open.
				onClose={load}
				accessibilityLabel={joinTexts('details', label, i18n.t('Required'))}
				testID='create-discussion-select-channel'
			/>
		</View>
	);
}

const styles = StyleSheet.create({ block: { gap: 4, marginBottom: 16 } });
