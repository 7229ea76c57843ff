/*
 * Collects a parent room, a name, the participants and perhaps an encryption choice, and sends
 * them as one store request. The screen doesn't wait for an answer itself: useDiscussionResult
 * watches the store and opens the new room or reports the failure. Parent, participants and
 * encryption live in component state, while only the name belongs to the form library, so
 * validation and the dirty flag concern the name alone.
 */
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { Button } from '@/containers/Button';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import { SwitchRow } from '@/containers/SwitchRow';
import { ControlledFormTextInput } from '@/containers/TextInput';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { useA11yErrorAnnouncement } from '@/helpers/useA11yErrorAnnouncement';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE, E2E_ROOM_TYPES } from '@/lib/e2eConstants';
import { events, logEvent } from '@/lib/log';
import { useAppRoute } from '@/lib/navigation/navigationService';
import type { Found } from '@/services/rooms/search';
import { createDiscussionRequest } from '@/store/actions/createDiscussion';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { FormFrame } from '../FormFrame';
import { SelectedUsers } from '../SelectedUsers';
import { SelectChannel } from './SelectChannel';
import { useDiscussionResult } from './useDiscussionResult';

/** Begins a discussion: a room of its own that belongs to another one, and perhaps to a message there. */
export function CreateDiscussionView() {
	const { message, channel, showCloseModal = false } = useAppRoute<'CreateDiscussionView'>().params ?? {};
	const { colors } = useTheme();
	const dispatch = useDispatch();
	const [parent, setParent] = useState<Found | undefined>(channel);
	// The store is read just once, when the form opens. Taking somebody out below changes this
	// copy and leaves the selection in the store as it was.
	const [users, setUsers] = useState(() => store.getState().selectedUsers.users);
	const isEncryptionEnabled = useAppSelector(state => state.encryption.enabled);
	const [encrypted, setEncrypted] = useState(isEncryptionEnabled);
	// Worked out anew on each render, so choosing another parent can show or hide the switch. A
	// parent without a type counts as one that can't be encrypted.
	const canEncrypt = isEncryptionEnabled && !!parent?.t && parent.t in E2E_ROOM_TYPES;
	const { isFetching, failure } = useDiscussionResult();
	const [isSent, setSent] = useState(false);
	// Line breaks and the blanks around them shrink to one space: 'Buy milk \n and eggs' becomes
	// 'Buy milk and eggs'. A missing or encrypted message ends in an empty name.
	const { control, formState, handleSubmit, watch } = useForm({
		// The name of a room is no secret to the workspace, the text of an encrypted message is one.
		defaultValues: { name: (message?.t !== E2E_MESSAGE_TYPE && message?.msg?.replace(/\s*\n\s*/g, ' ').trim()) || '' }
	});
	useA11yErrorAnnouncement({ errors: formState.errors, inputValues: watch() });
	// Sending lifts the guard, so that moving on to the new room isn't questioned. A failure
	// brings it back, because the typed name is still needed for another try.
	useLeaveGuard(formState.isDirty && (!isSent || failure));
	useSheetHeader({ title: i18n.t('Create_Discussion'), closes: showCloseModal });

	// Picking a parent also resets the switch, even after the user has set it by hand. A room with
	// encrypted set to false turns it off, as only null and undefined fall through to the general
	// setting.
	function selectParent(room: Found): void {
		logEvent(events.CD_SELECT_CHANNEL);
		setParent(room);
		// Nobody may have told yet; the user sees the switch.
		setEncrypted(room.encrypted ?? isEncryptionEnabled);
	}

	function toggleEncrypted(value: boolean): void {
		logEvent(events.CD_TOGGLE_ENCRY);
		setEncrypted(value);
	}

	const submit = handleSubmit(({ name }) => {
		// A discussion can't belong to another one.
		const prid = parent?.prid || parent?.rid;
		// For a parent that is itself a discussion with prid 'A' and rid 'B', 'A' is sent. The
		// keyboard's submit key also leads here, so the check of isFetching is what stops a second
		// request while one is running.
		if (!prid || isFetching) return;
		setSent(true);
		// The encrypted field is left out entirely when the switch is hidden, so a value set for
		// an earlier parent can't slip into the request.
		dispatch(
			createDiscussionRequest({
				prid,
				pmid: message?.id,
				t_name: name,
				reply: '',
				users: users.map(user => user.name),
				...(canEncrypt && { encrypted })
			})
		);
	});

	return (
		<FormFrame testID='create-discussion-view'>
			<Text style={[styles.description, { color: colors.fontSecondaryInfo }]}>{i18n.t('Discussion_Desc')}</Text>
			<SelectChannel initial={parent} onChannelSelect={selectParent} />
			<ControlledFormTextInput
				control={control}
				name='name'
				rules={{ validate: name => !!name.trim() || i18n.t('Discussion_name_required') }}
				label={i18n.t('Discussion_name')}
				required
				error={formState.errors.name?.message}
				onSubmitEditing={submit}
				testID='multi-select-discussion-name'
			/>
			{canEncrypt && (
				<SwitchRow
					inForm
					title='Encrypted'
					value={encrypted}
					onChange={toggleEncrypted}
					switchTestID='room-actions-encrypt'
				/>
			)}
			<View style={styles.end}>
				<SelectedUsers users={users} onPress={({ _id }) => setUsers(users.filter(user => user._id !== _id))} />
				<Button
					title={i18n.t('Create_Discussion')}
					loading={isFetching}
					onPress={submit}
					testID='create-discussion-submit'
				/>
			</View>
		</FormFrame>
	);
}

const styles = StyleSheet.create({
	description: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20, marginBottom: 24 },
	end: { marginTop: 16 }
});
