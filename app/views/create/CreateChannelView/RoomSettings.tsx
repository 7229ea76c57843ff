/*
 * Lays out the switches for a new room's kind and rights. It keeps no state: values and setters
 * come from `choice`, which also settles how one setting affects another, and only the hints are
 * picked here.
 */
import { SwitchItem } from './SwitchItem';
import type { RoomSettingsChoice } from './useRoomSettings';

interface RoomSettingsProps {
	isTeam: boolean;
	choice: RoomSettingsChoice;
}

export function RoomSettings({ isTeam, choice }: RoomSettingsProps) {
	// A missing right to choose the type only disables that switch, whereas without encryption its
	// switch isn't shown at all.
	const { settings, canChooseType, canEncrypt } = choice;
	const { type: isPrivate, broadcast, readOnly, encrypted } = settings;
	// Encryption needs a private room, so for a public team the hint says that it isn't available,
	// and the switch is disabled.
	const teamEncryption = isPrivate ? 'Team_hint_encrypted' : 'Team_hint_encrypted_not_available';
	const teamAccess = isPrivate ? 'Team_hint_private' : 'Team_hint_public';
	return (
		<>
			<SwitchItem
				id='type'
				label='Private'
				hint={isTeam ? teamAccess : isPrivate ? 'Channel_hint_private' : 'Channel_hint_public'}
				value={isPrivate}
				onValueChange={choice.setType}
				disabled={!canChooseType}
			/>
			<SwitchItem
				id='broadcast'
				label='Broadcast'
				hint='Broadcast_hint'
				value={broadcast}
				onValueChange={choice.setBroadcast}
			/>
			<SwitchItem
				id='readonly'
				label='Read_Only'
				hint={isTeam && !readOnly ? 'Team_hint_not_read_only' : 'Read_only_hint'}
				value={readOnly}
				onValueChange={choice.setReadOnly}
				disabled={broadcast}
			/>
			{canEncrypt && (
				<SwitchItem
					id='encrypted'
					label='Encrypted'
					hint={isTeam ? teamEncryption : 'Channel_hint_encrypted'}
					value={encrypted}
					onValueChange={choice.setEncrypted}
					disabled={!isPrivate}
				/>
			)}
		</>
	);
}
