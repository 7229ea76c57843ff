/*
 * Follows the state of the discussion request in the store and reacts once when a running request
 * ends. A failure becomes an alert; a success leads to the new room, provided that this screen
 * still has the focus. The loading overlay follows the same flag, and the form gets the flag and
 * the failure back for its button and its leave guard.
 */
import { useEffect, useRef } from 'react';
import { failureText, showErrorAlertWithEMessage } from '@/helpers/alerts';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useLoadingOverlay } from '@/lib/signals/loadingOverlay';
import { isNetworkLost } from '@/platform/lostNetwork';
import { goRoom } from '@/services/rooms/goRoom';
import type { CallFailure } from '@/store/callFailure';
import { useAppSelector } from '@/store/useAppSelector';

/** Opens the new discussion, or says why there is none. What has ended before the screen opened is over. */
export function useDiscussionResult(): { isFetching: boolean; failure: boolean } {
	const { isFetching, failure, error, result } = useAppSelector(state => state.createDiscussion);
	const navigation = useAppNavigation();
	const wasFetching = useRef(isFetching);
	useLoadingOverlay(isFetching);

	useEffect(() => {
		// Only a change from fetching to not fetching counts. The ref is updated before any
		// return, so a later run caused by a new error or result object doesn't repeat the alert
		// or the navigation.
		const hasEnded = wasFetching.current && !isFetching;
		wasFetching.current = isFetching;
		if (!hasEnded) return;
		if (failure) {
			showErrorAlertWithEMessage(error, '', explainFailure(error));
			return;
		}
		// The user may have gone elsewhere meanwhile.
		if (!navigation.isFocused()) return;
		const { rid, t, prid } = result;
		goRoom({ item: { rid, name: getRoomTitle(result), t, prid } }).catch(log);
	}, [isFetching, failure, error, result, navigation]);

	return { isFetching, failure };
}

function explainFailure(failure: CallFailure): string {
	const { reason, data, error } = failure;
	// These two cases need the whole failure. Otherwise the first non-empty string of reason and
	// error is used, and a general sentence if there is neither.
	if (data?.error || isNetworkLost(failure)) return failureText(failure);
	const text = [reason, error].find(one => typeof one === 'string' && one);
	const action = i18n.t('creating_discussion');
	return typeof text === 'string' ? failureText(text) : i18n.t('There_was_an_error_while_action', { action });
}
