/*
 * Shows a form with one field, the reason, and sends it with the user's id to the workspace. The
 * field's rule is checked first, then the call is made, and only an answer that counts as done
 * releases the leave guard, shows the toast and goes back to the room. A thrown error is told to
 * the user instead. However the call ends, the form becomes editable again.
 */
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import Avatar from '@/containers/Avatar';
import { Button } from '@/containers/Button';
import { useTitle } from '@/containers/Header/useTitle';
import { KeyboardView } from '@/containers/KeyboardView';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { ControlledFormTextInput } from '@/containers/TextInput';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { tellFailure } from '@/helpers/alerts';
import { useMasterDetail } from '@/helpers/masterDetail';
import { useA11yErrorAnnouncement } from '@/helpers/useA11yErrorAnnouncement';
import i18n from '@/i18n';
import { NavigationService, useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/signals/toast';
import { wasDone } from '@/server/calls/reply';
import { reportUser } from '@/server/calls/users';
import { Sdk } from '@/server/service';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Tells the workspace's moderators about somebody, and why. */
export function ReportUserView() {
	const { userId, username, name } = useAppRoute<'ReportUserView'>().params;
	const { colors } = useTheme();
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	const [loading, setLoading] = useState(false);
	const { control, formState, getValues, handleSubmit, watch } = useForm({
		mode: 'onChange',
		defaultValues: { description: '' }
	});
	// The guard follows isDirty, so it concerns a text that differs from the empty default. The
	// words are read when they are asked for, not when the view renders.
	const letGo = useLeaveGuard(formState.isDirty, { words: () => getValues('description') });
	useTitle(i18n.t('Report_user'));
	// Calling watch() without a name makes the view render again with each change of the text, so
	// the hook gets the current values.
	useA11yErrorAnnouncement({ errors: formState.errors, inputValues: watch() });

	const send = handleSubmit(async ({ description }) => {
		// Nothing more is sent while the view shows a report as under way.
		if (loading) return;
		setLoading(true);
		try {
			// A reason made of spaces alone doesn't get here, as the field's rule trims it in the
			// same way and refuses it. The early return keeps the text and the guard as they are,
			// and finally still ends the loading.
			if (!wasDone(await reportUser(userId, description.trim(), Sdk))) return;
			// The form stays dirty after it is sent, so the guard is released before popToRoom
			// leaves the view.
			letGo();
			showToast(i18n.t('Report_sent_successfully'));
			// The user may have gone to another screen during the call, and popping then would
			// take that one away from them.
			if (navigation.isFocused()) NavigationService.popToRoom(isMasterDetail);
		} catch (error) {
			tellFailure(error);
		} finally {
			setLoading(false);
		}
	});

	return (
		<KeyboardView>
			<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }} testID='report-user-view'>
				<ScrollView contentContainerStyle={styles.content} {...scrollViewKeyboardProps}>
					<UserInfo username={username} name={name} />
					<ControlledFormTextInput
						control={control}
						name='description'
						rules={{ validate: text => !!text.trim() || i18n.t('Report_reason_required') }}
						label={i18n.t('Why_do_you_want_to_report')}
						error={formState.errors.description?.message}
						editable={!loading}
						multiline
						inputStyle={styles.reason}
						testID='report-user-view-input'
					/>
					<Button title={i18n.t('Report')} loading={loading} onPress={send} testID='report-user-view-submit' />
				</ScrollView>
			</SafeAreaContainer>
		</KeyboardView>
	);
}

/**
 * An empty name falls back to the username just as a missing one does.
 */
function UserInfo({ username, name }: { username: string; name?: string }) {
	const { colors } = useTheme();
	return (
		<View style={styles.user}>
			<Avatar text={username} size={32} accessible={false} />
			<Text numberOfLines={1} style={[styles.name, { color: colors.fontDefault }]}>
				{name || username}
			</Text>
		</View>
	);
}

const styles = StyleSheet.create({
	content: { padding: 16, gap: 16 },
	user: { flexDirection: 'row', alignItems: 'center', gap: 12 },
	name: { ...sharedStyles.textBold, flex: 1, fontSize: 18 },
	reason: { minHeight: 100, maxHeight: 480, textAlignVertical: 'top' }
});
