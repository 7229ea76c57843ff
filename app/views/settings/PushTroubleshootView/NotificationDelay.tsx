/*
 * Shows a note on delayed notifications and a link to the documentation. It holds no state and
 * gives no statusColor, so its header has no dot. A link that fails to open is only logged.
 */
import { LinkRow } from '@/containers/LinkRow';
import * as List from '@/containers/List';
import { SHORT_LINK_HOST } from '@/lib/buildSettings';
import log from '@/lib/log';
import { openUrl } from '@/platform/links';
import { CustomListSection } from './CustomListSection';

const DOCUMENTATION = `https://${SHORT_LINK_HOST}/i/push-notifications`;

export const NotificationDelay = () => (
	<CustomListSection title='Notification_delay'>
		<List.Separator />
		<LinkRow
			title='Documentation'
			onPress={() => void openUrl(DOCUMENTATION).catch(log)}
			testID='push-troubleshoot-view-notification-delay'
		/>
		<List.Info info='Notification_delay_description' />
	</CustomListSection>
);
