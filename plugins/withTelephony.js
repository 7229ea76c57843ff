const { mkdirSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins');

const SERVICE = 'io.wazo.callkeep.VoiceConnectionService';

/** The phone's own list of accounts draws it beside the app's name. */
const accountIcon = `<vector xmlns:android="http://schemas.android.com/apk/res/android"
  android:width="24dp" android:height="24dp" android:viewportWidth="24" android:viewportHeight="24">
  <path android:fillColor="#0E8087" android:pathData="M6.6,10.8a15,15 0,0 0,6.6 6.6l2.2,-2.2a1,1 0,0 1,1 -0.25a11.4,11.4 0,0 0,3.6 0.57a1,1 0,0 1,1 1V20a1,1 0,0 1,-1 1A17,17 0,0 1,3 4a1,1 0,0 1,1 -1h3.5a1,1 0,0 1,1 1a11.4,11.4 0,0 0,0.57 3.6a1,1 0,0 1,-0.25 1z"/>
</vector>
`;

/** What finding a wireless headset takes, and up to which version of the system. */
const HEADSETS = [
	['BLUETOOTH', '30'],
	['ACCESS_COARSE_LOCATION', '29'],
	['ACCESS_FINE_LOCATION', '29'],
	['BLUETOOTH_CONNECT'],
	['BLUETOOTH_SCAN']
];

/** Lets the system know of the app's voice calls: the library that does so brings the service, but doesn't declare it. */
module.exports = function withTelephony(config) {
	return withAndroidManifest(withDangerousMod(config, ['android', writeIcon]), manifest => {
		const application = AndroidConfig.Manifest.getMainApplicationOrThrow(manifest.modResults);
		const others = (application.service ?? []).filter(({ $ }) => $['android:name'] !== SERVICE);
		const service = {
			$: {
				'android:name': SERVICE,
				'android:label': config.name,
				'android:permission': 'android.permission.BIND_TELECOM_CONNECTION_SERVICE',
				'android:foregroundServiceType': 'microphone',
				'android:exported': 'true'
			},
			'intent-filter': [{ action: [{ $: { 'android:name': 'android.telecom.ConnectionService' } }] }]
		};
		application.service = [...others, service];
		const permissions = HEADSETS.map(([name, last]) => ({
			$: { 'android:name': `android.permission.${name}`, ...(last && { 'android:maxSdkVersion': last }) }
		}));
		const given = (manifest.modResults.manifest['uses-permission'] ?? []).filter(
			({ $ }) => !permissions.some(own => own.$['android:name'] === $['android:name'])
		);
		manifest.modResults.manifest['uses-permission'] = [...given, ...permissions];
		return manifest;
	});
};

async function writeIcon(project) {
	const folder = join(project.modRequest.platformProjectRoot, 'app/src/main/res/drawable');
	mkdirSync(folder, { recursive: true });
	writeFileSync(join(folder, 'phone_account_icon.xml'), accountIcon);
	return project;
}
