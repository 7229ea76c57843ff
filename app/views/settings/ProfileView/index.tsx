/*
 * Draws the profile screen: the avatar, the fields, the save button and the ways to password,
 * other logins and deletion. One form object is shared by the fields, which show and change its
 * values, by the save button, which is enabled by it, and by useSaveProfile, which saves it.
 * Settings of the workspace decide what may be edited and which buttons appear, and for two fields
 * the server version decides too. The header is set from an effect, apart from the content.
 */
import { DrawerActions } from '@react-navigation/native';
import { useLayoutEffect, useRef } from 'react';
import { ScrollView, StyleSheet, type TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useActionSheet } from '@/containers/ActionSheet';
import { AvatarWithEdit } from '@/containers/Avatar';
import { Button } from '@/containers/Button';
import { type CustomFieldInputs, CustomFields } from '@/containers/CustomFields';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { KeyboardView } from '@/containers/KeyboardView';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { FormTextInput, type FormTextInputProps } from '@/containers/TextInput';
import { useMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import { compareServerVersion } from '@/lib/compareServerVersion';
import { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { useTheme } from '@/theme/ThemeContext';
import { DeleteAccountActionSheetContent } from './DeleteAccount';
import { logoutOtherLocations } from './logoutOtherLocations';
import { type ProfileFields, useProfileForm } from './useProfileForm';
import { useSaveProfile } from './useSaveProfile';

/** What the workspace knows about the signed-in user, as far as they may change it, and the ways to all of their account. */
export function ProfileView() {
	const { colors } = useTheme();
	// Added to the padding of the content, so that its end clears the edge of the screen: an inset
	// of 34 makes 24 + 34 = 58.
	const { bottom } = useSafeAreaInsets();
	const form = useProfileForm();
	const { isSaving, save } = useSaveProfile(form);
	// Save is enabled when this holds and the form is valid, or when there are custom changes.
	// With a valid new nickname the first part is met; in an untouched form neither is, and the
	// button is disabled.
	const hasChanged = Object.keys(form.changes).length > 0;
	useHeader();

	return (
		<KeyboardView>
			<SafeAreaContainer testID='profile-view' style={{ backgroundColor: colors.surfaceRoom }}>
				<ScrollView
					contentContainerStyle={[styles.content, { paddingBottom: 24 + bottom }]}
					testID='profile-view-list'
					{...scrollViewKeyboardProps}
				>
					<OwnAvatar />
					<Fields form={form} />
					<Button
						title={i18n.t('Save_Changes')}
						loading={isSaving}
						disabled={!(form.isValid && hasChanged) && !form.customChanges}
						onPress={save}
						style={styles.save}
						testID='profile-view-submit'
					/>
					<List.Separator style={styles.separator} />
					<AccountButtons />
				</ScrollView>
			</SafeAreaContainer>
		</KeyboardView>
	);
}

function useHeader(): void {
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	// Worked out at each render and listed among the dependencies, so a render in another language
	// sets the header again.
	const title = i18n.t('Profile');
	// A layout effect runs before the screen is painted, so the header doesn't show up first
	// without its title and buttons.
	useLayoutEffect(() => {
		navigation.setOptions({
			title,
			headerLeft: isMasterDetail
				? undefined
				: () => (
						<HeaderButton.Drawer
							accessibilityLabel={i18n.t('Open_sidebar')}
							onPress={() => navigation.dispatch(DrawerActions.toggleDrawer())}
							testID='profile-view-open-sidebar'
						/>
					),
			// A function, as the header draws its own content; it is made anew only when the
			// dependencies change.
			headerRight: () => (
				<HeaderButton.Preferences
					accessibilityLabel={i18n.t('Preferences')}
					onPress={() => navigation.navigate('UserPreferencesView')}
					testID='preferences-view-open'
				/>
			)
		});
	}, [navigation, isMasterDetail, title]);
}

function OwnAvatar() {
	const navigation = useAppNavigation();
	const username = useAppSelector(state => getUserSelector(state).username);
	// While this is off or not known, no handler is passed to the avatar.
	const isAllowed = useSetting('Accounts_AllowUserAvatarChange');
	return (
		<View style={styles.avatar} testID='profile-view-avatar'>
			<AvatarWithEdit
				text={username}
				editAccessibilityLabel={i18n.t('Edit_Avatar')}
				handleEdit={isAllowed ? () => navigation.navigate('ChangeAvatarView', { context: 'profile' }) : undefined}
			/>
		</View>
	);
}

function Fields({ form }: { form: ReturnType<typeof useProfileForm> }) {
	const version = useAppSelector(state => state.server.version);
	const mayChangeName = useSetting('Accounts_AllowRealNameChange');
	const mayChangeUsername = useSetting('Accounts_AllowUsernameChange');
	const mayChangeEmail = useSetting('Accounts_AllowEmailChange');
	const customFieldsSetting = useSetting('Accounts_CustomFields');
	// The mounted inputs by field name, filled through inputRef below. It is a ref because keeping
	// an input mustn't cause a render. A field that isn't on screen has null or nothing here.
	const inputs = useRef<Partial<Record<keyof ProfileFields, TextInput | null>>>({});
	const customInputs = useRef<CustomFieldInputs>(new Map());
	// Whether the server is at least of the given version. At 3.4.0 the bio is shown, which needs
	// 3.1.0, but not the nickname, which needs 3.5.0.
	const has = (since: string) => compareServerVersion(version, 'greaterThanOrEqualTo', since);

	/** All that a field needs; the return key leads to the next one. */
	const field = (name: keyof ProfileFields, label: string, next?: keyof ProfileFields): FormTextInputProps => ({
		label,
		value: form.values[name],
		onChangeText: text => form.change(name, text),
		error: form.errors[name],
		inputRef: input => {
			inputs.current[name] = input;
		},
		returnKeyType: 'next',
		submitBehavior: 'submit',
		// Does nothing where no next field is named, as for the bio, or where that field isn't
		// mounted.
		onSubmitEditing: () => next && inputs.current[next]?.focus(),
		testID: `profile-view-${name}`
	});
	// A setting that isn't known yet counts as not allowed. A locked field is dimmed and can't be
	// edited, but still shows its value.
	const ifAllowed = (isAllowed: boolean | undefined): FormTextInputProps => ({
		editable: !!isAllowed,
		containerStyle: !isAllowed && styles.locked
	});

	// The order on screen is the one in which the return key leads on: name, username, email,
	// nickname, bio. Props written after a spread win over it, which is how the bio makes the
	// return key start a new line instead.
	return (
		<>
			<FormTextInput
				{...field('name', i18n.t('Name'), 'username')}
				{...ifAllowed(mayChangeName)}
				placeholder={i18n.t('Name')}
				required
				autoComplete='name'
			/>
			<FormTextInput
				{...field('username', i18n.t('Username'), 'email')}
				{...ifAllowed(mayChangeUsername)}
				placeholder={i18n.t('Username')}
				required
				autoComplete='username'
			/>
			<FormTextInput
				{...field('email', i18n.t('Email'), 'nickname')}
				{...ifAllowed(mayChangeEmail)}
				placeholder={i18n.t('Email')}
				required
				keyboardType='email-address'
				autoComplete='email'
			/>
			{has('3.5.0') && <FormTextInput {...field('nickname', i18n.t('Nickname'), 'bio')} maxLength={120} />}
			{has('3.1.0') && (
				<FormTextInput
					{...field('bio', i18n.t('Bio'))}
					maxLength={260}
					multiline
					submitBehavior='newline'
					returnKeyType='default'
					inputStyle={styles.bio}
				/>
			)}
			<CustomFields
				Accounts_CustomFields={customFieldsSetting}
				customFields={form.customFields}
				onCustomFieldChange={form.changeCustom}
				customFieldsRef={customInputs}
			/>
		</>
	);
}

/**
 * Changing the password and deleting the account are offered only where the workspace allows them;
 * logging out elsewhere doesn't depend on a setting.
 */
function AccountButtons() {
	const { colors } = useTheme();
	const navigation = useAppNavigation();
	const { showActionSheet } = useActionSheet();
	const mayChangePassword = useSetting('Accounts_AllowPasswordChange');
	const mayDelete = useSetting('Accounts_AllowDeleteOwnAccount');

	// Only opens the question and logs that. The request goes out from the sheet, after the
	// password has been given.
	function deleteAccount(): void {
		logEvent(events.DELETE_OWN_ACCOUNT);
		showActionSheet({ name: i18n.t('Delete_my_account'), children: <DeleteAccountActionSheetContent /> });
	}

	return (
		<>
			{mayChangePassword && (
				<Button
					title={i18n.t('Change_my_password')}
					type='secondary'
					onPress={() => navigation.navigate('ChangePasswordView')}
					testID='profile-view-change-my-password-button'
				/>
			)}
			<Button
				title={i18n.t('Logout_from_other_logged_in_locations')}
				type='secondary'
				onPress={logoutOtherLocations}
				testID='profile-view-logout-other-locations'
			/>
			{mayDelete && (
				<Button
					title={i18n.t('Delete_my_account')}
					type='secondary'
					color={colors.fontDanger}
					onPress={deleteAccount}
					testID='profile-view-delete-my-account'
				/>
			)}
		</>
	);
}

const styles = StyleSheet.create({
	content: { paddingHorizontal: 16, paddingTop: 24 },
	avatar: { alignItems: 'center', marginBottom: 16 },
	locked: { opacity: 0.3 },
	bio: { height: 100, textAlignVertical: 'top' },
	save: { marginTop: 16 },
	separator: { marginTop: 12, marginBottom: 24 }
});
