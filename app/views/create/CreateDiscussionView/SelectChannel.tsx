import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useRoomAvatarUrl } from '@/containers/Avatar/useRoomAvatarUrl';
import { MultiSelect, type SelectOption } from '@/containers/MultiSelect';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import log from '@/lib/log';
import { useWorkspace } from '@/server/useWorkspace';
import { type Found, searchLocal } from '@/services/rooms/search';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface SelectChannelProps<Room> {
	initial?: Room;
	onChannelSelect: (room: Room) => void;
}

/** The room that the discussion will belong to: any but a conversation of two. */
export function SelectChannel({ initial, onChannelSelect }: SelectChannelProps<Found>) {
	const { colors } = useTheme();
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
		searchLocal({ filterUsers: false }, workspace).then(setRooms).catch(log);
	}, [workspace]);
	useEffect(load, [load]);

	const label = i18n.t('Parent_channel_or_group');
	return (
		<View style={styles.block}>
			<Text aria-hidden style={[styles.label, { color: colors.fontTitlesLabels }]}>
				{label}
				<Text style={[styles.required, { color: colors.fontSecondaryInfo }]}> ({i18n.t('Required')})</Text>
			</Text>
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

const styles = StyleSheet.create({
	block: { gap: 4, marginBottom: 16 },
	label: { ...sharedStyles.textMedium, fontSize: 16, lineHeight: 22 },
	required: { ...sharedStyles.textMedium, fontSize: 14 }
});
