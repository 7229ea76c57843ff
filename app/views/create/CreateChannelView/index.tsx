/*
 * Collects a name and the room's settings and sends them, with the users picked earlier, as one
 * request to the store. The name lives in the form, the settings in `useRoomSettings`, and the
 * members and the request's progress in the store, which is where the result comes back from. The
 * same screen serves channels and teams, told apart by `isTeam`.
 */
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { Button } from '@/containers/Button';
import { useTitle } from '@/containers/Header/useTitle';
import { ControlledFormTextInput } from '@/containers/TextInput';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { Review } from '@/helpers/review';
import { useA11yErrorAnnouncement } from '@/helpers/useA11yErrorAnnouncement';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { useLoadingOverlay } from '@/lib/signals/loadingOverlay';
import { createChannelRequest } from '@/store/actions/createChannel';
import { removeUser } from '@/store/actions/selectedUsers';
import { useAppSelector } from '@/store/useAppSelector';
import { FormFrame } from '../FormFrame';
import { SelectedUsers } from '../SelectedUsers';
import { RoomSettings } from './RoomSettings';
import { useRoomSettings } from './useRoomSettings';

/** Names a new channel or team, whose members have been picked before, and says who may do what in it. */
export function CreateChannelView() {
	// The screen may be opened without parameters, and then makes a channel outside any team.
	const { isTeam = false, teamId } = useAppRoute<'CreateChannelView'>().params ?? {};
	const dispatch = useDispatch();
	const users = useAppSelector(state => state.selectedUsers.users);
	const { isFetching, failure } = useAppSelector(state => state.createChannel);
	// Lifts the guard against leaving once the request is out, so that the new room can replace
	// the form. A failure puts the guard back, as the input would be lost again.
	const [isSent, setSent] = useState(false);
	const choice = useRoomSettings();
	// Checks the name at every change, so an error shows and goes while the user types.
	const { control, formState, handleSubmit, watch } = useForm({
		mode: 'onChange',
		defaultValues: { channelName: '' }
	});
	// `watch()` without a name follows all the fields, so this component renders anew with each
	// letter.
	useA11yErrorAnnouncement({ errors: formState.errors, inputValues: watch() });
	useLoadingOverlay(isFetching);
	// Once the channel is there, its room takes the form's place.
	useLeaveGuard(formState.isDirty && (!isSent || failure));

	const title = i18n.t(isTeam ? 'Create_Team' : 'Create_Channel');
	useTitle(title);

	// Runs only if the name passes its check, so what is left after trimming is never empty: `"
	// Design "` is sent as `Design`.
	const submit = handleSubmit(({ channelName }) => {
		// The keyboard's done key submits too, whatever state the button is in, so a second
		// request is stopped here.
		if (isFetching) return;
		setSent(true);
		const members = users.map(({ name }) => name);
		// The settings are spread in as `useRoomSettings` worked them out, not as they were last
		// tapped: `encrypted` is false for a public room, for instance.
		dispatch(createChannelRequest({ name: channelName.trim(), users: members, ...choice.settings, isTeam, teamId }));
		Review.pushPositiveEvent();
	});

	return (
		<FormFrame testID='create-channel-view'>
			<ControlledFormTextInput
				control={control}
				name='channelName'
				rules={{ validate: name => !!name.trim() || i18n.t('Channel_name_required') }}
				label={i18n.t(isTeam ? 'Team_Name' : 'Channel_Name')}
				required
				error={formState.errors.channelName?.message}
				returnKeyType='done'
				onSubmitEditing={submit}
				testID='create-channel-name'
			/>
			<View style={styles.settings}>
				<RoomSettings isTeam={isTeam} choice={choice} />
			</View>
			<SelectedUsers users={users} onPress={user => dispatch(removeUser(user))} />
			<Button title={title} loading={isFetching} onPress={submit} testID='create-channel-submit' />
		</FormFrame>
	);
}

const styles = StyleSheet.create({ settings: { marginVertical: 16 } });
