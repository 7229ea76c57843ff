/*
 * Asks a second time before an account is deleted whose rooms would lose their owner, and then has
 * it deleted. The password and the texts about the rooms come as props from the first sheet.
 * Confirming closes this sheet, shows the loading overlay and sends the request; deleteAccount is
 * dispatched only once that was carried out. A failure goes to tellFailure, since the sheet is no
 * longer there to show it.
 */
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';
import { useActionSheet } from '@/containers/ActionSheet';
import { tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { sendLoadingEvent } from '@/lib/signals/loadingOverlay';
import { useWorkspace } from '@/server/useWorkspace';
import { deleteAccount } from '@/store/actions/login';
import { store } from '@/store/holder';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { FooterButtons } from '../../FooterButtons';
import { SheetFrame } from '../../SheetFrame';
import { reasonOf } from './failures';
import { requestDeletion } from './requestDeletion';

interface ConfirmDeleteAccountContentProps {
	/** As the user has typed it before. */
	password: string;
	/** What becomes of the rooms; an empty text isn't shown. */
	changeOwnerRooms: string;
	removedRooms: string;
}

/** The second question for somebody who is the last owner of rooms. */
export function ConfirmDeleteAccountContent(props: ConfirmDeleteAccountContentProps) {
	const { password, changeOwnerRooms, removedRooms } = props;
	const { colors } = useTheme();
	const workspace = useWorkspace();
	const { hideActionSheet } = useActionSheet();

	async function confirm(): Promise<void> {
		hideActionSheet();
		sendLoadingEvent({ visible: true });
		try {
			// The second argument says that the rooms may be given up. The first request went out
			// without it, and its refusal led to this question.
			const isDeleted = await requestDeletion(password, true);
			// False means that the user has called it off. The check of the workspace keeps a late
			// answer from dispatching anything once another one is current.
			if (isDeleted && workspace.isCurrent()) store.dispatch(deleteAccount());
		} catch (failure) {
			logEvent(events.DELETE_OWN_ACCOUNT_F);
			tellFailure(failure, reasonOf(failure));
		} finally {
			// Runs after success, failure and calling off alike, so the overlay can't outlast the
			// request.
			sendLoadingEvent({ visible: false });
		}
	}

	return (
		<SheetFrame
			title={i18n.t('Are_you_sure_question_mark')}
			text={i18n.t('Deleting_a_user_will_delete_all_messages')}
			isWarning
			testID='action-sheet-content-with-input-and-submit'
		>
			{!!changeOwnerRooms && <AlertText text={changeOwnerRooms} />}
			{!!removedRooms && <AlertText text={removedRooms} style={styles.last} />}
			<FooterButtons
				cancelTitle={i18n.t('Cancel')}
				cancelAction={hideActionSheet}
				confirmTitle={i18n.t('Delete_Account_confirm')}
				confirmAction={() => void confirm()}
				confirmBackgroundColor={colors.buttonBackgroundDangerDefault}
				testID='profile-view-confirm-delete-account-sheet'
			/>
		</SheetFrame>
	);
}

function AlertText({ text, style }: { text: string; style?: StyleProp<TextStyle> }) {
	const { colors } = useTheme();
	// The caller's style comes last and wins: with styles.last the bottom margin is 36 instead of
	// 24.
	return <Text style={[styles.alert, { color: colors.fontDanger }, style]}>{text}</Text>;
}

const styles = StyleSheet.create({
	alert: { ...sharedStyles.textRegular, fontSize: 16, lineHeight: 24, marginBottom: 24 },
	last: { marginBottom: 36 }
});
