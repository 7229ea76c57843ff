import { create } from 'zustand';
import { confirmed } from '@/helpers/alerts';
import { mayLeaveForms } from '@/helpers/unsavedForms';
import i18n from '@/i18n';
import { ANYWHERE } from '@/lib/navigation/navigationService';
import { useCallStore, useIsInActiveVoipCall } from '@/media-signaling/callStore';
import { noteCall } from '@/platform/storage/singleTab';
import { store } from '@/store/holder';

/** How many conferences are on the screen, and end with it. */
const useConferences = create(() => ({ count: 0 }));

/** To be told for as long as one is there. */
export function noteConference(): () => void {
	const count = (change: number) => useConferences.setState(before => ({ count: before.count + change }));
	count(1);
	const end = noteCall();
	return () => {
		count(-1);
		end();
	};
}

/** The user's own ring for one ends with its sheet. */
const hasConference = (): boolean => useConferences.getState().count > 0 || store.getState().videoConf.calling;

export const isInCall = (): boolean => useCallStore.getState().call !== null || hasConference();

/** What sounds then is heard by others, too. */
export function useIsTalking(): boolean {
	const isInConference = useConferences(({ count }) => count > 0);
	return useIsInActiveVoipCall() || isInConference;
}

/** For what takes away all screens. It asks about forms first: no later answer would bring a call back. */
export const mayLeave = async (place?: Parameters<typeof mayEndCall>[0]): Promise<boolean> =>
	(await mayLeaveForms()) && mayEndCall(place);

let question: Promise<boolean> | undefined;

/**
 * For what would end the call that goes on: a conference ends with its screen, a voice call with the user's stay in the
 * workspace. Resolves with false when they would rather go on talking.
 */
export async function mayEndCall({ staysInWorkspace = false } = {}): Promise<boolean> {
	const { call, nativeAcceptedCallId, endCall } = useCallStore.getState();
	// Who has just answered another call knows.
	const isTalking = call !== null && !nativeAcceptedCallId && !staysInWorkspace;
	if (!isTalking && !hasConference()) return true;
	question ??= confirmed({
		title: i18n.t('End_call'),
		message: i18n.t('VoIP_Already_In_Call'),
		confirmationText: i18n.t('End_call'),
		// The call goes on above whatever is in front.
		screen: ANYWHERE
	}).finally(() => {
		question = undefined;
	});
	const isAgreed = await question;
	if (isAgreed && isTalking) endCall();
	return isAgreed;
}
