import { getBundleId, hasSystemFeature } from '@/platform/device';
import { allowMultipleCalls, setUpTelephony } from '@/platform/telephony';

/** Lets the device's own call screen show our voice calls. Without it the app runs just as well. */
export function setUpCallIntegration(): void {
	if (!hasSystemFeature('android.software.telecom')) return;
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
			notificationTitle: 'Voice call is running on background'
		},
		selfManaged: true
	})
		.then(() => allowMultipleCalls(false))
		.catch(error => console.error(error));
}
