/*
 * Stacks up to two parts above the rooms: a banner about the encryption password, and the duty
 * switch of agents with its queue. Both read the store for themselves and render nothing when they
 * don't apply, so the list can use the header without passing props.
 */
import * as List from '@/containers/List';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import { E2E_BANNER_TYPE } from '@/lib/e2eConstants';
import { events, logEvent } from '@/lib/log';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { OmnichannelStatus } from './OmnichannelStatus';

export const ListHeader = () => (
	<>
		<EncryptionBanner />
		<OmnichannelStatus />
	</>
);

/** The user's keys wait for their password, or a password that the user should save. */
function EncryptionBanner() {
	const { colors } = useTheme();
	const banner = useAppSelector(state => state.encryption.banner);
	// Both openers are made ahead of the early return below, because hooks have to run in the same
	// order on each render.
	const save = useOpenScreen('E2ESaveYourPasswordView', 'E2ESaveYourPasswordStackNavigator');
	const enter = useOpenScreen('E2EEnterYourPasswordView', 'E2EEnterYourPasswordStackNavigator');
	if (!banner) return null;
	// Any banner other than the request is treated as the one for saving.
	const isRequest = banner === E2E_BANNER_TYPE.REQUEST_PASSWORD;

	function open(): void {
		logEvent(events.RL_GO_E2E_SAVE_PASSWORD);
		if (isRequest) enter?.();
		else save?.();
	}

	return (
		<>
			<List.Item
				title={isRequest ? 'Enter_E2EE_Password' : 'Save_Your_Encryption_Password'}
				left={() => <List.Icon name='encrypted' color={colors.fontWhite} />}
				color={colors.fontWhite}
				backgroundColor={colors.strokeHighlight}
				underlayColor={colors.strokeHighlight}
				onPress={open}
				testID='listheader-encryption'
			/>
			<List.Separator />
		</>
	);
}
