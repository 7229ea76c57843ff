/*
 * Shows how the workspace's push gateway stands and lets the user send a test notification. Two
 * flags from the store choose the dot, title and note, while the permission and a running test
 * only affect whether the row can be pressed. The result of a test appears in an alert and isn't
 * kept.
 */
import * as List from '@/containers/List';
import { showErrorAlert, showErrorAlertWithEMessage } from '@/helpers/alerts';
import i18n from '@/i18n';
import { compareServerVersion } from '@/lib/compareServerVersion';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { pushTest } from '@/server/calls/push';
import { Sdk } from '@/server/service';
import { usePermissions } from '@/services/workspace/usePermissions';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { CustomListSection } from './CustomListSection';

/**
 * Stands outside the component so that each render passes the same array.
 */
const TEST = ['test-push-notifications'] as const;

/** Whether the workspace can send notifications, with a way to try it. Older workspaces don't say. */
export function PushGatewayConnection() {
	const { colors } = useTheme();
	const version = useAppSelector(state => state.server.version);
	const { pushGatewayEnabled, defaultPushGateway } = useAppSelector(state => state.troubleshootingNotification);
	const [mayTest] = usePermissions(TEST);
	const { isBusy, run } = useOneAtATime();
	// Must stay below the hooks, as React needs the same ones in each render and the version can
	// change. Version 6.5.0 shows nothing, 6.6.0 shows the section.
	if (!compareServerVersion(version, 'greaterThanOrEqualTo', '6.6.0')) return null;

	async function test(): Promise<void> {
		const title = i18n.t('Test_push_notification');
		try {
			const { success, tokensCount } = await pushTest(Sdk);
			// An answer without success shows no alert.
			if (success) showErrorAlert(i18n.t('Your_push_was_sent_to_s_devices', { s: tokensCount }), title);
		} catch (error) {
			showErrorAlertWithEMessage(error, title);
		}
	}

	// A gateway that isn't enabled outweighs its kind: with defaultPushGateway still true, the dot
	// and note say it isn't connected, while the title stays that of the default gateway.
	const [statusColor, info] = !pushGatewayEnabled
		? ([colors.userPresenceBusy, 'Push_gateway_not_connected_description'] as const)
		: defaultPushGateway
			? ([colors.userPresenceOnline, 'Push_gateway_connected_description'] as const)
			: ([colors.badgeBackgroundLevel3, 'Custom_push_gateway_connected_description'] as const);
	return (
		<CustomListSection
			title={defaultPushGateway ? 'Push_gateway_connection' : 'Custom_push_gateway_connection'}
			statusColor={statusColor}
		>
			<List.Separator />
			<List.Item
				title='Test_push_notification'
				disabled={!pushGatewayEnabled || !mayTest || isBusy}
				onPress={() => void run(test)}
				testID='push-troubleshoot-view-push-gateway-connection'
			/>
			<List.Separator />
			<List.Info info={info} />
		</CustomListSection>
	);
}
