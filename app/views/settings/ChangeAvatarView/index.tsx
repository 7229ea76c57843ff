/*
 * Lets someone prepare an avatar and see it before it is sent. An address, a suggestion, a photo,
 * a picture from the library and a deletion each end in a dispatch to one reducer, and the
 * resulting choice feeds both the preview and the save. The route's parameters decide the rest:
 * the context selects which controls are on offer, and the room, if there is one, is what gets the
 * picture instead of the user. After a successful save the leave guard is released first and the
 * screen closes second, an order that has to stay.
 */
import { useReducer } from 'react';
import { StyleSheet, View } from 'react-native';
import Avatar from '@/containers/Avatar';
import { Avatar as PlainAvatar } from '@/containers/Avatar/Avatar';
import { Button } from '@/containers/Button';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { forgetFile } from '@/platform/files/files';
import { useLocalSource } from '@/platform/files/localSource';
import { KeyboardAwareScrollView } from '@/platform/input/KeyboardAwareScrollView';
import { Sdk } from '@/server/service';
import { useWorkspace } from '@/server/useWorkspace';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { AddressField } from './AddressField';
import { AvatarSuggestion } from './AvatarSuggestion';
import { type AvatarChoice, initialState, reducer } from './avatarChoice';
import { changeRoomsAvatar, changeUserAvatar, resetUserAvatar } from './saveAvatar';
import { usePickAvatar } from './usePickAvatar';

/** A new picture for the user, or for a room that they may change. Nothing is sent before "Save". */
export function ChangeAvatarView() {
	const { context, titleHeader, room } = useAppRoute<'ChangeAvatarView'>().params;
	const { colors } = useTheme();
	const username = useAppSelector(state => getUserSelector(state).username);
	const [choice, dispatch] = useReducer(reducer, initialState);
	// Compared by identity: "Save" is off only while the state is the very object it began with. A
	// reducer result with equal fields but a new identity counts as a change.
	const isChanged = choice !== initialState;
	const { isSaving, save } = useSave(choice, isChanged);
	const isProfile = context === 'profile';
	// A room's picture travels as choice.data alone, so outside the profile it has to be read into
	// a data URL. For a profile that happens only if the version check holds; otherwise data is ''
	// and the url leads to the file.
	const { takePhoto, chooseFromLibrary } = usePickAvatar(!isProfile || Sdk.isBelow('8.0.0'), payload =>
		dispatch({ type: 'CHANGE_AVATAR', payload })
	);
	useTitle(titleHeader ?? i18n.t('Avatar'));

	// Deleting only puts data: null into the choice, and like the other choices it waits for
	// "Save". The address field and the photo, upload and delete buttons are off during a save,
	// because that save works with the choice it started from.
	return (
		<SafeAreaContainer testID='change-avatar-view' style={{ backgroundColor: colors.surfaceRoom }}>
			<KeyboardAwareScrollView
				bottomOffset={20}
				style={{ backgroundColor: colors.surfaceRoom }}
				contentContainerStyle={styles.content}
				testID='change-avatar-view-list'
				{...scrollViewKeyboardProps}
			>
				<Preview choice={choice} />
				{isProfile && (
					<AddressField
						disabled={isSaving}
						onFetch={url => dispatch({ type: 'CHANGE_AVATAR', payload: { url, data: url, service: 'url' } })}
						onInvalid={() => dispatch({ type: 'CLEAR_ADDRESS' })}
					/>
				)}
				<List.Separator style={styles.separator} />
				{isProfile && (
					<AvatarSuggestion
						username={username}
						resetAvatar={() => dispatch({ type: 'RESET_USER_AVATAR', payload: { resetUserAvatar: `@${username}` } })}
						onPress={payload => dispatch({ type: 'CHANGE_AVATAR', payload })}
					/>
				)}
				<View style={styles.buttons}>
					<Button
						title={i18n.t('Take_a_photo')}
						type='secondary'
						disabled={isSaving}
						onPress={() => void takePhoto()}
						style={styles.button}
						testID='change-avatar-view-take-a-photo'
					/>
					<Button
						title={i18n.t('Upload_image')}
						type='secondary'
						disabled={isSaving}
						onPress={() => void chooseFromLibrary()}
						style={styles.button}
						testID='change-avatar-view-upload-image'
					/>
					{room && !isProfile && (
						<Button
							title={i18n.t('Delete_image')}
							backgroundColor={colors.buttonBackgroundDangerDefault}
							disabled={isSaving}
							onPress={() => dispatch({ type: 'RESET_ROOM_AVATAR', payload: { data: null } })}
							style={styles.button}
							testID='change-avatar-view-delete-image'
						/>
					)}
					<Button
						title={i18n.t('Save')}
						disabled={!isChanged}
						loading={isSaving}
						onPress={save}
						style={styles.button}
						testID='change-avatar-view-submit'
					/>
				</View>
			</KeyboardAwareScrollView>
		</SafeAreaContainer>
	);
}

/** The picture as it would be after "Save". */
function Preview({ choice: { data, url, resetUserAvatar: reset } }: { choice: AvatarChoice }) {
	const { room, t } = useAppRoute<'ChangeAvatarView'>().params;
	const server = useAppSelector(state => state.server.server);
	const username = useAppSelector(state => getUserSelector(state).username);
	// For a moment after the choice a file has none, and the picture from before stays.
	const address = useLocalSource(url || undefined);
	const look = { size: 120, type: t };
	return (
		<View style={styles.preview} testID='change-avatar-view-avatar'>
			{room && data === null ? (
				<PlainAvatar {...look} text={room.name ?? undefined} server={server} />
			) : (
				<Avatar
					{...look}
					text={room?.name || reset || username}
					avatar={address}
					isStatic={!!address}
					rid={room?.rid}
				/>
			)}
		</View>
	);
}

function useSave(choice: AvatarChoice, isChanged: boolean) {
	const { room } = useAppRoute<'ChangeAvatarView'>().params;
	const navigation = useAppNavigation();
	const workspace = useWorkspace();
	const letGo = useLeaveGuard(isChanged, { rid: room?.rid });
	const { isBusy: isSaving, run } = useOneAtATime();

	// A room gets choice.data, where null stands for deletion. Without a room the url decides: a
	// choice that has one is set as the picture, and one without it means going back to the
	// default.
	function send(): Promise<boolean> {
		if (room) return changeRoomsAvatar(room.rid, choice.data);
		return choice.url ? changeUserAvatar(choice) : resetUserAvatar(workspace.user.id ?? '');
	}

	// A call that was called off, or a workspace that is no longer the current one, leaves the
	// screen and the choice as they are. The picked file is forgotten only after success, so that
	// a failed save can be tried again with it; failing to forget it is merely logged. The focus
	// is checked because the user may have moved on during the call, and going back would then
	// close some other screen.
	async function save(): Promise<void> {
		try {
			if (!(await send()) || !workspace.isCurrent()) return;
			if (choice.service === 'upload') forgetFile(choice.url).catch(log);
			letGo();
			if (navigation.isFocused()) navigation.goBack();
		} catch (error) {
			tellFailure(error, error instanceof Error ? error.message : '');
		}
	}
	return { isSaving, save: () => void run(save) };
}

const styles = StyleSheet.create({
	content: { paddingHorizontal: 16, paddingTop: 32, paddingBottom: 24 },
	preview: { alignItems: 'center', marginBottom: 24 },
	separator: { marginVertical: 24 },
	buttons: { gap: 12, marginTop: 24 },
	button: { marginBottom: 0 }
});
