import { useEffect, useRef } from 'react';
import { showErrorAlert } from '@/helpers/alerts';
import { getIsMasterDetail } from '@/helpers/masterDetail';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { useLoadingOverlay } from '@/lib/loadingOverlay';
import log from '@/lib/log';
import { goRoom } from '@/services/rooms/goRoom';
import { useAppSelector } from '@/store/useAppSelector';

/** Opens the new discussion, or says why there is none. What has ended before the screen opened is over. */
export function useDiscussionResult(): { isFetching: boolean } {
	const { isFetching, failure, error, result } = useAppSelector(state => state.createDiscussion);
	const wasFetching = useRef(isFetching);
	useLoadingOverlay(isFetching);

	useEffect(() => {
		const hasEnded = wasFetching.current && !isFetching;
		wasFetching.current = isFetching;
		if (!hasEnded) return;
		if (failure) {
			const general = i18n.t('There_was_an_error_while_action', { action: i18n.t('creating_discussion') });
			showErrorAlert(typeof error.reason === 'string' && error.reason ? error.reason : general);
			return;
		}
		const { rid, t, prid } = result;
		goRoom({ item: { rid, name: getRoomTitle(result), t, prid }, isMasterDetail: getIsMasterDetail() }).catch(log);
	}, [isFetching, failure, error, result]);

	return { isFetching };
}
