import { useEffect, useLayoutEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/containers/Button';
import { FormContainer, FormContainerInner } from '@/containers/FormContainer';
import { FormTextInput, type FormTextInputProps } from '@/containers/TextInput';
import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useOneAtATime } from '@/lib/useOneAtATime';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { carriedOut } from '@/server/reply';
import { getUsernameSuggestion, saveUserProfile } from '@/server/users';
import { loginRequest } from '@/store/actions/login';
import { codeOf } from '@/store/callFailure';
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
	const { username = suggestion, name = knownName ?? '' } = typed;
	const isValid = !!username && !!name;
	useHeader();

	const submit = () =>
		run(async () => {
			if (!isValid) return;
			const workspace = connectedWorkspace();
			dismissKeyboard();
			try {
				if (!(await carriedOut(saveUserProfile({ username, name }))) || !workspace.isCurrent()) return;
				setSaved(true);
				store.dispatch(loginRequest({ resume: workspace.user.token }));
			} catch (error) {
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

/** Nothing lies behind this screen, so its header has no way back. */
function useHeader(): void {
	const navigation = useAppNavigation();
	const title = useAppSelector(state => state.server.server);
	useLayoutEffect(() => navigation.setOptions({ title, headerLeft: () => <View /> }), [navigation, title]);
}

/** A free name, which the workspace makes from what it knows of the user. */
function useSuggestion(): string {
	const [suggestion, setSuggestion] = useState('');
	useEffect(() => {
		getUsernameSuggestion()
			.then(({ success, result }) => success && result && setSuggestion(result))
			.catch(log);
	}, []);
	return suggestion;
}

const styles = StyleSheet.create({
	title: { ...sharedStyles.textSemibold, fontSize: 16, lineHeight: 22, marginBottom: 4 },
	hint: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20, marginBottom: 12 },
	field: { marginBottom: 24 }
});
