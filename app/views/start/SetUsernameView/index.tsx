/*
 * Collects a user name and a display name, saves both to the connected workspace, and then asks
 * the store for a login with the token already held. Each field shows what was typed, and until
 * then falls back on the workspace's suggestion or the name in the store. The save has to be
 * carried out before the login request goes out, since only then does the account have its name.
 * The header's close button and the back button share one way out, which depends on the sessions
 * stored on the device.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useLayoutEffect, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { Button } from '@/containers/Button';
import { FormContainer, FormContainerInner } from '@/containers/FormContainer';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { FormTextInput, type FormTextInputProps } from '@/containers/TextInput';
import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useAnswer } from '@/lib/react/useAnswer';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { onBackPress } from '@/platform/input/backButton';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { carriedOut } from '@/server/calls/reply';
import { getUsernameSuggestion, saveUserProfile } from '@/server/calls/users';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { Sdk } from '@/server/service';
import { localAuthenticate } from '@/services/session/localAuthentication';
import { getSignedInServers, isSignedInTo } from '@/services/session/storedSession';
import { appStart } from '@/store/actions/app';
import { loginRequest, logout } from '@/store/actions/login';
import { selectServerRequest, serverInitAdd } from '@/store/actions/server';
import { codeOf } from '@/store/callFailure';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** An account without a user name gets one here. Then its login begins anew, and leads into the workspace. */
export function SetUsernameView() {
	const { colors } = useTheme();
	const { isBusy, run } = useOneAtATime();
	const [isSaved, setSaved] = useState(false);
	const hasLoginFailed = useAppSelector(state => state.login.failure);
	const knownName = useAppSelector(state => state.login.user.name);
	const suggestion = useSuggestion();
	// What the workspace knows or proposes may come late. It mustn't take the place of what the user has written.
	const [typed, setTyped] = useState<{ readonly username?: string; readonly name?: string }>({});
	// A default applies only while its key is undefined, so a field that was cleared stays empty.
	// After `username: ''`, a suggestion of 'dan.dee' doesn't come back, and `isValid` is false.
	const { username = suggestion, name = knownName ?? '' } = typed;
	const isValid = !!username && !!name;
	useHeader();

	const submit = () =>
		run(async () => {
			// Enter in either field calls `submit` without passing the button, so its disabled
			// state alone wouldn't hold back an incomplete form.
			if (!isValid) return;
			// Taken before the wait, so that the save, the checks after it and the token all
			// belong to the workspace that was connected at the press.
			const workspace = connectedWorkspace();
			dismissKeyboard();
			try {
				// No login follows when the save wasn't carried out, or when another workspace
				// became current during it.
				if (!(await carriedOut(saveUserProfile({ username, name }, undefined, workspace))) || !workspace.isCurrent())
					return;
				// `isBusy` covers the save. From here `isSaved` keeps the button loading during
				// the new login, until the store reports a failure.
				setSaved(true);
				store.dispatch(loginRequest({ resume: workspace.user.token }));
			} catch (error) {
				// A failure that arrives after a change of workspace would be told on behalf of
				// the wrong one.
				if (!workspace.isCurrent()) return;
				if (codeOf(error) !== 'error-could-not-save-identity') tellFailure(error);
				else showErrorAlert(i18n.t('Username_not_available'), i18n.t('Oops'));
			}
		});

	const common: FormTextInputProps = { returnKeyType: 'send', onSubmitEditing: submit, containerStyle: styles.field };
	const title = [styles.title, { color: colors.fontTitlesLabels }];
	return (
		<FormContainer testID='set-username-view' showAppVersion={false}>
			<FormContainerInner>
				<Text role='heading' style={title}>
					{i18n.t('Username')}
				</Text>
				<Text style={[styles.hint, { color: colors.fontSecondaryInfo }]}>{i18n.t('Set_username_subtitle')}</Text>
				<FormTextInput
					{...common}
					accessibilityLabel={i18n.t('Username')}
					placeholder={i18n.t('Username')}
					value={username}
					onChangeText={text => setTyped({ ...typed, username: text })}
					onClearInput={() => setTyped({ ...typed, username: '' })}
					autoComplete='username'
					testID='set-username-view-input'
				/>
				<Text role='heading' style={title}>
					{i18n.t('Name')}
				</Text>
				<FormTextInput
					{...common}
					accessibilityLabel={i18n.t('Name')}
					placeholder={i18n.t('Name')}
					value={name}
					onChangeText={text => setTyped({ ...typed, name: text })}
					onClearInput={() => setTyped({ ...typed, name: '' })}
					autoComplete='name'
					testID='set-name-view-input'
				/>
				<Button
					title={i18n.t('Register')}
					disabled={!isValid}
					loading={isBusy || (isSaved && !hasLoginFailed)}
					onPress={submit}
					testID='set-username-view-submit'
				/>
			</FormContainerInner>
		</FormContainer>
	);
}

function useHeader(): void {
	const navigation = useAppNavigation();
	const title = useAppSelector(state => state.server.server);
	// A layout effect runs before the screen is painted, so the header isn't seen without its
	// title and close button.
	useLayoutEffect(
		() =>
			navigation.setOptions({
				title,
				headerLeft: () => <HeaderButton.CloseModal testID='set-username-view-close' onPress={leaveWorkspace} />
			}),
		[navigation, title]
	);
	// The back button is handled only while this screen has the focus. The callback keeps its
	// identity between renders, so the effect isn't set up again by each of them.
	useFocusEffect(
		useCallback(
			() =>
				onBackPress(() => {
					// Leaving is asynchronous, but the handler has to answer at once, so the
					// promise isn't awaited.
					void leaveWorkspace();
					return true;
				}),
			[]
		)
	);
}

/** Nothing lies behind this screen, and a workspace that never takes a name must not hold the whole app. */
async function leaveWorkspace(): Promise<void> {
	// Read from the store at the press, so this function needs nothing from the component and can
	// serve both ways out.
	const { server } = store.getState().server;
	// A login that was never through ends here.
	if (!isSignedInTo(server)) {
		store.dispatch(logout());
		return;
	}
	const other = (await getSignedInServers()).find(({ id }) => id !== server);
	if (other) {
		// Awaited before the switch: if it rejects, the other workspace isn't selected.
		await localAuthenticate(other.id);
		store.dispatch(selectServerRequest(other.id, other.version ?? '', true, true));
	} else {
		// With no other signed-in workspace to go to, the current address is handed on and the app
		// returns to its outside root.
		store.dispatch(serverInitAdd(server));
		store.dispatch(appStart({ root: RootEnum.ROOT_OUTSIDE }));
	}
}

/** A free name, which the workspace makes from what it knows of the user. */
function useSuggestion(): string {
	// Until the answer comes, and when it reports no success, the suggestion is empty and the form
	// can't be sent without typing.
	const { success, result = '' } = useAnswer(() => getUsernameSuggestion(Sdk), []) ?? {};
	return success ? result : '';
}

const styles = StyleSheet.create({
	title: { ...sharedStyles.textSemibold, fontSize: 16, lineHeight: 22, marginBottom: 4 },
	hint: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20, marginBottom: 12 },
	field: { marginBottom: 24 }
});
