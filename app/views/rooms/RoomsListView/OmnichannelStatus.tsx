/*
 * Lets an agent go on and off duty and shows the queue of inquiries while on duty. Control runs in
 * a circle: the switch sends a call to the workspace and sets nothing itself, and the row is
 * redrawn when the user's status in the store changes. Going on duty asks for confirmation first,
 * going off doesn't.
 */
import { StyleSheet, Text } from 'react-native';
import * as List from '@/containers/List';
import { SwitchRow } from '@/containers/SwitchRow';
import { UnreadBadge } from '@/containers/UnreadBadge';
import { showConfirmationAlert, tellFailure } from '@/helpers/alerts';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { changeLivechatStatus } from '@/server/calls/livechat';
import { carriedOut } from '@/server/calls/reply';
import { Sdk } from '@/server/service';
import { isOmnichannelStatusAvailable } from '@/services/omnichannel/queue';
import { store } from '@/store/holder';
import { getInquiryQueueSelector, getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** Where agents go on and off duty, and find the customers who wait. Other people see none of it. */
export function OmnichannelStatus() {
	// A user without roles gives undefined here, which counts as not being an agent.
	const isAgent = useAppSelector(state => getUserSelector(state).roles?.includes('livechat-agent'));
	return isAgent ? <Duty /> : null;
}

/**
 * Mounted for agents only, so the hooks in it and in the queue don't run for anyone else.
 */
function Duty() {
	const isAvailable = useAppSelector(state => isOmnichannelStatusAvailable(getUserSelector(state).statusLivechat));
	const { run } = useOneAtATime();
	// The switch moves once the workspace says so. Who believes to be off duty would be given customers.
	const change = () =>
		void run(async () => void (await carriedOut(changeLivechatStatus(Sdk)))).catch(error => {
			// Read afresh, because isAvailable still has its value from the render that was
			// pressed. If the status is the same as then, the change didn't come about and the
			// user is told. If it went from off to on although the call failed, the switch already
			// shows it, and the error is just logged.
			const { statusLivechat } = getUserSelector(store.getState());
			if (isOmnichannelStatusAvailable(statusLivechat) === isAvailable) tellFailure(error);
			else log(error);
		});

	function toggle(): void {
		if (isAvailable) change();
		else {
			showConfirmationAlert({
				message: i18n.t('Omnichannel_enable_alert'),
				confirmationText: i18n.t('Yes'),
				onPress: change
			});
		}
	}

	return (
		<>
			<SwitchRow title='Omnichannel' value={isAvailable} onChange={toggle} testID='omnichannel-status' />
			{isAvailable && <Queue />}
		</>
	);
}

function Queue() {
	const queueSize = useAppSelector(state => getInquiryQueueSelector(state).length);
	const isEnabled = useAppSelector(state => state.inquiry.enabled);
	const openQueue = useOpenScreen('QueueListView');
	// A press is logged even while the inquiries are disabled, when it opens nothing.
	const open = () => {
		logEvent(events.RL_GO_QUEUE);
		if (isEnabled) openQueue?.();
	};
	return <OmnichannelQueue queueSize={queueSize} onPress={open} />;
}

export function OmnichannelQueue({ queueSize, onPress }: { queueSize: number; onPress: () => void }) {
	const { colors } = useTheme();
	// An empty queue has nothing to open, so the row loses its arrow and its press handler and
	// says in words that it is empty. With 3 inquiries the badge gets 3 and the accessibility
	// label reads "3".
	const isEmpty = queueSize === 0;
	return (
		<>
			<List.Item
				title='Omnichannel_queue'
				heightContainer={50}
				left={() => <List.Icon name='queue' />}
				right={() =>
					isEmpty ? (
						<Text style={[styles.empty, { color: colors.fontSecondaryInfo }]}>{i18n.t('Empty')}</Text>
					) : (
						<UnreadBadge unread={queueSize} />
					)
				}
				showActionIndicator={!isEmpty}
				additionalAccessibilityLabel={isEmpty ? i18n.t('Empty') : String(queueSize)}
				onPress={isEmpty ? undefined : onPress}
				testID='omnichannel-queue'
			/>
			<List.Separator />
		</>
	);
}

const styles = StyleSheet.create({ empty: { ...sharedStyles.textRegular, fontSize: 14 } });
