/*
 * Shows the switches of the room form, from public access to encryption. Turning one saves
 * nothing: the new value goes into the form through set, and the form's values come back as the
 * position shown. Missing rights disable a switch, whereas the server version, the workspace's
 * encryption setting and the state of the room decide whether some appear at all. The hidden
 * messages alone keep a state of their own, as their switch says more than their value can.
 */
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import * as List from '@/containers/List';
import { MultiSelect } from '@/containers/MultiSelect';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { Sdk } from '@/server/service';
import { usePermissions } from '@/services/workspace/usePermissions';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { KnownRoom } from '../params';
import { messageTypeOptions } from './messageTypes';
import { RoomSettingSwitch } from './RoomSettingSwitch';
import { isEncrypted } from './roomValues';
import type { RoomForm } from './useRoomForm';

/**
 * Switches takes the results apart in this order.
 */
const PERMISSIONS = ['set-readonly', 'set-react-when-readonly', 'toggle-room-e2e-encryption'] as const;

interface SwitchesProps extends RoomForm {
	room: KnownRoom;
}

/** Who may come in, write and react, and what the room keeps to itself. */
export function Switches({ room, filled, timesFilled, values, set }: SwitchesProps) {
	const { colors } = useTheme();
	const [canSetReadOnly, canSetReacting, canToggleEncryption] = usePermissions(PERMISSIONS, room.rid);
	// Servers before 3.11.0 are not held to this permission, so there the switch is open to
	// everybody who gets this far.
	const mayEncrypt = canToggleEncryption || !Sdk.isAtLeast('3.11.0');
	const hasEncryption = useAppSelector(state => state.encryption.enabled);
	// In the form, t is a boolean that is true for a public room, unlike the type string of the
	// same name in the room itself.
	const { t: isPublic, readOnly, reactWhenReadOnly } = values;
	const { teamMain, broadcast } = room;

	return (
		<>
			<RoomSettingSwitch
				value={isPublic}
				// The workspace would refuse to end the encryption.
				disabled={(filled.encrypted || !!room.encrypted) && !mayEncrypt}
				onValueChange={value => {
					logEvent(events.RI_EDIT_TOGGLE_ROOM_TYPE);
					set('t', value);
				}}
				leftLabelPrimary={i18n.t('Public')}
				leftLabelSecondary={i18n.t(accessOf(isPublic, !!teamMain))}
				testID='room-info-edit-view-t'
			/>
			<RoomSettingSwitch
				value={readOnly}
				disabled={!canSetReadOnly || !!broadcast}
				onValueChange={value => {
					logEvent(events.RI_EDIT_TOGGLE_READ_ONLY);
					// Turning this off takes the switch for reactions away, but this handler
					// leaves the value of that switch as it was.
					set('readOnly', value);
				}}
				leftLabelPrimary={i18n.t('Read_Only')}
				leftLabelSecondary={i18n.t(writersOf(readOnly, !!teamMain))}
				testID='room-info-edit-view-ro'
			/>
			{readOnly && !broadcast && (
				<RoomSettingSwitch
					value={reactWhenReadOnly}
					disabled={!canSetReacting}
					onValueChange={value => {
						logEvent(events.RI_EDIT_TOGGLE_REACTIONS);
						set('reactWhenReadOnly', value);
					}}
					leftLabelPrimary={i18n.t('Allow_Reactions')}
					leftLabelSecondary={i18n.t(reactWhenReadOnly ? 'Reactions_are_enabled' : 'Reactions_are_disabled')}
					testID='room-info-edit-view-react-when-ro'
				/>
			)}
			{broadcast && (
				<>
					<Text style={[styles.notice, { color: colors.fontTitlesLabels }]}>{i18n.t('Broadcast')}</Text>
					<List.Separator />
				</>
			)}
			{/* It begins anew whenever the form is filled. */}
			{Sdk.isAtLeast('3.0.0') && <HiddenMessages key={timesFilled} filled={filled} values={values} set={set} />}
			{hasEncryption && (
				<RoomSettingSwitch
					value={isEncrypted(values)}
					disabled={isPublic || !mayEncrypt}
					onValueChange={value => {
						// Can be reached only while the form says private, since a public room has
						// this switch disabled.
						logEvent(events.RI_EDIT_TOGGLE_ENCRYPTED);
						set('encrypted', value);
					}}
					leftLabelPrimary={i18n.t('Encrypted')}
					leftLabelSecondary={i18n.t('End_to_end_encrypted_room')}
					testID='room-info-edit-switch-encrypted'
				/>
			)}
		</>
	);
}

/**
 * Gives the key of a text, which the caller still has to translate.
 */
function accessOf(isPublic: boolean, isTeam: boolean) {
	if (isPublic) return isTeam ? 'Everyone_can_access_this_team' : 'Everyone_can_access_this_channel';
	return isTeam ? 'Just_invited_people_can_access_this_team' : 'Just_invited_people_can_access_this_channel';
}

function writersOf(readOnly: boolean, isTeam: boolean) {
	if (readOnly) return 'Only_authorized_users_can_write_new_messages';
	return isTeam ? 'All_users_in_the_team_can_write_new_messages' : 'All_users_in_the_channel_can_write_new_messages';
}

/** The switch opens the list of the kinds. Turned off, it empties that; turned on again, it brings the old one back. */
function HiddenMessages({ filled, values, set }: Pick<RoomForm, 'filled' | 'values' | 'set'>) {
	// Kept apart from the values because an open list with nothing chosen must be possible. Were
	// it derived from the length, the switch of a room that hides nothing would jump back to off
	// at once. The initial value is read on mounting only, so the key made of timesFilled is what
	// sets it again after the form is filled.
	const [isOpen, setIsOpen] = useState(values.systemMessages.length > 0);
	// The chosen entries are picked out of these options, so a code in the form that has no option
	// here isn't shown as chosen.
	const options = messageTypeOptions();

	function toggle(value: boolean): void {
		logEvent(events.RI_EDIT_TOGGLE_SYSTEM_MSG);
		setIsOpen(value);
		// With uj and ul filled in, off sets an empty list and on sets uj and ul again, which
		// equals the start. Codes picked since the form was filled are lost on the way.
		set('systemMessages', value ? filled.systemMessages : []);
	}

	return (
		<RoomSettingSwitch
			value={isOpen}
			onValueChange={toggle}
			leftLabelPrimary={i18n.t('Hide_System_Messages')}
			testID='room-info-edit-switch-system-messages'
		>
			{isOpen && (
				<MultiSelect
					multiselect
					options={options}
					value={options.filter(({ value }) => values.systemMessages.includes(value))}
					placeholder={i18n.t('Hide_System_Messages')}
					accessibilityLabel={i18n.t('Hide_System_Messages')}
					onChange={codes => set('systemMessages', codes)}
				/>
			)}
		</RoomSettingSwitch>
	);
}

const styles = StyleSheet.create({
	notice: { ...sharedStyles.textMedium, fontSize: 16, lineHeight: 22, paddingVertical: 12 }
});
