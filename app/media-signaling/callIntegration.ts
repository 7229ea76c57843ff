import log from '@/lib/log';
import { getBundleId, hasSystemFeature } from '@/platform/device';
import { allowMultipleCalls, setUpTelephony } from '@/platform/telephony';

let isSetUp = false;

/** Lets the device know of our voice calls. Without it the app runs just as well, and who has no calls never needs it. */
export function setUpCallIntegration(): void {
	if (isSetUp || !hasSystemFeature('android.software.telecom')) return;
	isSetUp = true;
	setUpTelephony({
		alertTitle: 'Permissions required',
		alertDescription: 'This application needs to access your phone accounts',
		cancelButton: 'Cancel',
		okButton: 'Ok',
		imageName: 'phone_account_icon',
		additionalPermissions: ['android.permission.READ_PHONE_STATE', 'android.permission.RECORD_AUDIO'],
		foregroundService: {
			channelId: getBundleId,
			channelName: 'Sorvel',
			notificationTitle: 'Voice call is running on background',
			// That of the app's other notifications.
			notificationIcon: 'drawable/notification_icon'
		},
		selfManaged: true
	})
		.then(() => allowMultipleCalls(false))
		.catch(log);
}
