/*
 * Builds the rows that tell about the app and the workspace's server, and the actions behind them.
 * Most actions log an event and then hand over to a helper or the platform. What fails there is
 * logged or shown in an alert where this code handles it, so a press leaves the screen as it was.
 */
import { LinkRow } from '@/containers/LinkRow';
import * as List from '@/containers/List';
import { showErrorAlert } from '@/helpers/alerts';
import { openLink } from '@/helpers/openLink';
import { onReviewPress, PLAY_MARKET_LINK } from '@/helpers/review';
import i18n from '@/i18n';
import { LICENSE_LINK, SUPPORT_EMAIL } from '@/lib/buildSettings';
import log, { events, logEvent } from '@/lib/log';
import { showToast } from '@/lib/signals/toast';
import { copyText } from '@/platform/clipboard';
import { getDeviceModel, getReadableVersion } from '@/platform/device';
import { openUrl } from '@/platform/links';
import { hasShareSheet, shareText } from '@/platform/shareSheet';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { ScreenRow } from '../ScreenRow';

/** The app itself: who makes it, how to reach them, and which version runs against which. */
export function AboutSection() {
	const { theme } = useTheme();
	const server = useAppSelector(state => state.server.server);
	const serverVersion = useAppSelector(state => state.server.version);

	const copyAppVersion = () => {
		// Despite its name this is a ready string and not a function, so it is used without a
		// call.
		logEvent(events.SE_COPY_APP_VERSION, { appVersion: getReadableVersion });
		copy(getReadableVersion);
	};
	const copyServerVersion = () => {
		logEvent(events.SE_COPY_SERVER_VERSION, { serverVersion });
		copy(serverVersion);
	};
	const readLicense = () => {
		logEvent(events.SE_READ_LICENSE);
		void openLink(LICENSE_LINK, theme);
	};

	// The share row exists only where the platform has a share sheet. Both version rows pass text
	// that is already translated, hence translateTitle is off. The server's subtitle is what
	// follows the double slash of its address, so the scheme is not shown.
	return (
		<List.Section>
			<List.Separator />
			{hasShareSheet() && (
				<>
					<List.Item
						title='Share_this_app'
						left={() => <List.Icon name='arrow-forward' />}
						showActionIndicator
						onPress={() => void shareText(PLAY_MARKET_LINK).catch(log)}
						testID='settings-view-share-app'
					/>
					<List.Separator />
				</>
			)}
			<ScreenRow title='Legal' icon='book' screen='LegalView' testID='settings-view-legal' />
			<LinkRow title='Contact_us' icon='mail' onPress={writeToSupport} testID='settings-view-contact' />
			<LinkRow
				title='Review_this_app'
				icon='star'
				onPress={() => void onReviewPress()}
				testID='settings-view-review-app'
			/>
			<LinkRow title='License' icon='file-document' onPress={readLicense} testID='settings-view-license' />
			<List.Item
				title={i18n.t('Version_no', { version: getReadableVersion })}
				translateTitle={false}
				left={() => <List.Icon name='mobile' />}
				onPress={copyAppVersion}
				testID='settings-view-version'
			/>
			<List.Separator />
			<List.Item
				title={i18n.t('Server_version', { version: serverVersion })}
				translateTitle={false}
				subtitle={server.split('//')[1]}
				translateSubtitle={false}
				left={() => <List.Icon name='desktop' />}
				onPress={copyServerVersion}
				testID='settings-view-server-version'
			/>
			<List.Separator />
		</List.Section>
	);
}

function copy(text: string): void {
	// The toast waits for the copy to succeed; a refused copy goes to the log and shows nothing.
	copyText(text).then(() => showToast(i18n.t('Copied_to_clipboard')), log);
}

async function writeToSupport(): Promise<void> {
	logEvent(events.SE_CONTACT_US);
	const subject = 'Sorvel Mobile App Support';
	// The line breaks and tabs become part of the mail and set the two facts apart below the
	// user's own words.
	const body = `\n\t\t\tversion: ${getReadableVersion}\n\t\t\tdevice: ${getDeviceModel}\n\t\t`;
	try {
		// encodeURI turns a space into %20 and a line break into %0A but leaves the question mark,
		// equals signs and ampersand alone, which the link needs to separate subject and body.
		await openUrl(encodeURI(`mailto:${SUPPORT_EMAIL}?subject=${subject}&body=${body}`));
	} catch {
		logEvent(events.SE_CONTACT_US_F);
		// The message names the support address, so the user can still write from elsewhere.
		showErrorAlert(i18n.t('error-email-send-failed', { message: SUPPORT_EMAIL }));
	}
}
