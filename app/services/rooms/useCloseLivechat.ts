/** The agent ends a customer's chat. */
import type { RoomFields } from '@/database/models/workspace/Subscription';
import { tellFailure } from '@/helpers/alerts';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { screenInFront } from '@/lib/navigation/navigationService';
import { coverWhenLate } from '@/lib/signals/loadingOverlay';
import { closeLivechat as askToClose, getDepartmentInfo, getTagsList } from '@/server/calls/livechat';
import { wasDone } from '@/server/calls/reply';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { useSetting } from '@/store/useSetting';
import { goToRoomsList } from './goRoom';
import { tellUnlessGone } from './tellUnlessGone';
import { mayPartWithChat } from './undelivered';

interface Closing {
	readonly rid: string;
	readonly comment: string;
	/** By their names. */
	readonly tags?: readonly string[];
}

declare module '@/lib/navigation/screens' {
	interface ScreenParams {
		/** Asks for the comment and the tags that the workspace wants. */
		CloseLivechatView: {
			readonly rid: string;
			readonly departmentId?: string;
			readonly departmentInfo?: Awaited<ReturnType<typeof getDepartmentInfo>>['department'];
			readonly tagsList?: Awaited<ReturnType<typeof getTagsList>>;
		};
	}
}

/** Leaves the closed chat's screen, or says why the chat goes on. Never rejects. */
export async function closeLivechat({ rid, comment, tags }: Closing): Promise<void> {
	// Workspace and screen are taken before the first await, because either may have changed by
	// the time the questions and the request are through.
	const workspace = connectedWorkspace();
	const screen = screenInFront();
	try {
		// False means the agent would rather keep the chat than lose what hasn't arrived, so
		// nothing has been asked of the workspace yet.
		if (!(await mayPartWithChat(rid, workspace))) return;
		if (!wasDone(await coverWhenLate(askToClose(rid, comment, tags, workspace)))) return;
	} catch (error) {
		// An error doesn't prove that the chat goes on. When `tellUnlessGone` resolves to true,
		// control goes on below as after a success.
		if (!(await tellUnlessGone(error, rid, workspace))) return;
	}
	// An agent who has moved to another screen meanwhile isn't pulled away from it.
	if (screen.isFocused()) goToRoomsList();
}

/** Closes the chat at once, or asks first for what the workspace wants to know. */
export function useCloseLivechat({
	rid,
	departmentId
}: RoomFields<'departmentId'> & { readonly rid: string }): () => Promise<void> {
	const needsComment = useSetting('Livechat_request_comment_when_closing_conversation');
	const openForm = useOpenScreen('CloseLivechatView');
	return async () => {
		const workspace = connectedWorkspace();
		const screen = screenInFront();
		try {
			// Without a department nothing is fetched and no tags are needed, so the setting alone
			// decides about the form.
			const departmentInfo = departmentId ? (await getDepartmentInfo(departmentId, workspace)).department : undefined;
			// Whoever left during the request gets neither a closed chat nor a form.
			if (!screen.isFocused()) return;
			const needsTags = departmentInfo?.requestTagBeforeClosingChat;
			if (!needsComment && !needsTags) {
				// `closeLivechat` looks up the screen in front for itself. Nothing is awaited
				// since the check above, so it still finds this one.
				await closeLivechat({ rid, comment: i18n.t('Chat_closed_by_agent') });
				return;
			}
			// A form that is opened for the comment alone gets no list of tags.
			const tagsList = needsTags ? await getTagsList(workspace) : undefined;
			if (screen.isFocused()) openForm?.({ rid, departmentId: departmentId ?? undefined, departmentInfo, tagsList });
		} catch (error) {
			if (screen.isFocused()) tellFailure(error);
		}
	};
}
