/**
 * The layout turns round with the language only when the app starts anew. It does so by itself where other screens come
 * anyway, unless that would cut something off: then the direction waits for the next such moment.
 */
import { keepLayoutDirection, mustTurnRound } from '@/i18n';
import { unsavedForms } from '@/lib/navigation/leaveGuard';
import { useRingingCalls } from '@/media-signaling/ringingCalls';
import { restartApp } from '@/platform/window/restart';
import { store } from '@/store/holder';
import { isInCall } from '../calls/mayEndCall';
import { hasBegun } from '../messages/sending/begun';
import { isSendingTexts } from '../messages/sending/delivery';
import { isUploading } from '../uploads/sendFileMessage';

/** Tells whether the app starts anew. Then nothing more has to be shown. */
export function turnRound(): boolean {
	if (!mustTurnRound() || isBusy()) return false;
	// The present direction may be left from another user, or workspace. If it stayed, the app would start anew for ever.
	if (!keepLayoutDirection()) return false;
	restartApp();
	return true;
}

const isBusy = (): boolean =>
	errands > 0 ||
	Boolean(store.getState().inviteLinks.token) ||
	isInCall() ||
	useRingingCalls.getState().calls.length > 0 ||
	isSendingTexts() ||
	isUploading() ||
	hasBegun() ||
	unsavedForms().length > 0;

let errands = 0;

/** For what the user has come with from outside the app, and what still needs the screens to come. The result ends it. */
export function beginErrand(): () => void {
	errands += 1;
	return () => {
		errands -= 1;
	};
}
