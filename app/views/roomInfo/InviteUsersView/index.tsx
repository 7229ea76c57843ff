/*
 * Asks for an invite link to the room as the screen opens, shows it with the text on how long it
 * is good, and offers to share it or to change its limits. The link arrives through the store: an
 * effect dispatches the request, a selector picks up the answer, and leaving the screen clears it.
 * Sharing uses the share sheet where there is one and the clipboard elsewhere.
 */
import { useEffect } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useDispatch } from 'react-redux';
import { Button } from '@/containers/Button';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { Markdown } from '@/containers/markdown';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { FormTextInput } from '@/containers/TextInput';
import { tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/signals/toast';
import { copyText } from '@/platform/clipboard';
import { hasShareSheet, shareText } from '@/platform/shareSheet';
import { inviteLinksClear, inviteLinksCreate } from '@/store/actions/inviteLinks';
import { initialState } from '@/store/reducers/inviteLinks';
import type { Invite } from '@/store/types';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { useTheme } from '@/theme/ThemeContext';
import { linkExpirationText } from './linkExpirationText';

/** A link to hand out, which lets people into the room. */
export function InviteUsersView() {
	const { rid } = useAppRoute<'InviteUsersView'>().params;
	const navigation = useAppNavigation();
	const { colors } = useTheme();
	const invite = useInvite(rid);
	// Computed anew on each render from the invite and the date format setting. While the invite
	// is empty the text is undefined, and the Markdown below is left out.
	const expiration = linkExpirationText(invite, useSetting('Message_TimeAndDateFormat'));
	useTitle(i18n.t('Invite_users'));

	function edit(): void {
		logEvent(events.IU_GO_IU_EDIT);
		navigation.navigate('InviteUsersEditView', { rid });
	}

	return (
		<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }} testID='invite-users-view'>
			<ScrollView contentContainerStyle={styles.content}>
				<FormTextInput
					label={i18n.t('Invite_Link')}
					value={invite.url}
					editable={false}
					testID='invite-users-view-link'
				/>
				{expiration && <Markdown msg={expiration} />}
				<List.Separator style={styles.divider} />
				<Button title={i18n.t('Share_Link')} onPress={() => share(invite.url)} testID='invite-users-view-share' />
				<Button title={i18n.t('Edit_Invite')} type='secondary' onPress={edit} testID='invite-users-view-edit' />
			</ScrollView>
		</SafeAreaContainer>
	);
}

/** The room's link, which is asked for when the screen opens. Until it has come there is an empty one. */
function useInvite(rid: string): Invite {
	const dispatch = useDispatch();
	// The store has one place for an invite, whatever the room, which is why the rid is compared
	// before the invite is handed out.
	const invite = useAppSelector(state => state.inviteLinks.invite);
	useEffect(() => {
		dispatch(inviteLinksCreate(rid));
		// Runs when the screen closes and also before the request for another rid. The void makes
		// the cleanup return nothing, as React expects of it.
		return () => void dispatch(inviteLinksClear());
	}, [dispatch, rid]);
	// The answer for another room may have come after its screen was closed.
	return invite.rid === rid ? invite : initialState.invite;
}

/** Many browsers have nothing to share with. There the link can be pasted. */
async function share(url: string): Promise<void> {
	logEvent(events.IU_SHARE);
	// The button can be pressed before the link has come. Then there is nothing to hand out, and
	// neither the sheet nor the toast appears.
	if (!url) return;
	try {
		// The await keeps a rejection of shareText inside this try. Returning the bare promise
		// would carry the failure past the catch, and the user would not be told.
		if (hasShareSheet()) return await shareText(url);
		await copyText(url);
		showToast(i18n.t('Copied_to_clipboard'));
	} catch (error) {
		tellFailure(error);
	}
}

const styles = StyleSheet.create({
	content: { padding: 16 },
	divider: { marginVertical: 20, marginHorizontal: -16 }
});
