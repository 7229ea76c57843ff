/*
 * Offers the rooms to which a message can be forwarded and reports the chosen ones as a list of
 * room ids. The initial list and the typed search both ask the local search, and both go through
 * the same mapping to options. The selection itself is kept by the picker and the caller, not
 * here.
 */
import { StyleSheet, View } from 'react-native';
import { useRoomAvatarUrl } from '@/containers/Avatar/useRoomAvatarUrl';
import { MultiSelect, type SelectOption } from '@/containers/MultiSelect';
import { FieldLabel } from '@/containers/TextInput/FieldLabel';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { useAnswer } from '@/lib/react/useAnswer';
import { useWorkspace } from '@/server/useWorkspace';
import { type Found, searchLocal } from '@/services/rooms/search';

/** The rooms in which the user may write. */
export function SelectPersonOrChannel({ onRoomSelect }: { onRoomSelect: (rids: readonly string[]) => void }) {
	const workspace = useWorkspace();
	const pictureOf = useRoomAvatarUrl();
	// Until there is an answer the picker gets an empty list. A change of workspace asks again.
	const rooms = useAnswer(() => searchLocal({ filterMessagingAllowed: true }, workspace), [workspace]) ?? [];

	const toOption = (room: Found): SelectOption<string> => ({
		value: room.rid ?? '',
		text: getRoomTitle(room),
		imageUrl: pictureOf(room)
	});
	// It carries the same filter as the first list, so typing can't bring up a room where writing
	// isn't allowed.
	const search = async (text: string) =>
		(await searchLocal({ text, filterMessagingAllowed: true }, workspace)).map(toOption);

	const label = i18n.t('Person_or_channel');
	return (
		<View style={styles.block}>
			<FieldLabel label={label} />
			<MultiSelect
				multiselect
				options={rooms.map(toOption)}
				placeholder={i18n.t('Select')}
				onSearch={search}
				onChange={onRoomSelect}
				accessibilityLabel={label}
				testID='select-person-or-channel'
			/>
		</View>
	);
}

const styles = StyleSheet.create({ block: { gap: 4, marginBottom: 16 } });
