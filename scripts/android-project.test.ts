/** What `expo prebuild` writes for Android. A fault in it would show only on a phone. */
import { execFile } from 'node:child_process';
import {
	copyFileSync,
	existsSync,
	mkdtempSync,
	readdirSync,
	readFileSync,
	rmSync,
	symlinkSync,
	writeFileSync
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { projectFolder } from './project';

/**
 * Prebuild writes `android` in here instead of in the project itself. The tests share this one
 * output and only read it.
 */
const folder = mkdtempSync(join(tmpdir(), 'android-project-'));
const manifest = 'app/src/main/AndroidManifest.xml';
/**
 * Paths start at the generated `android` folder, so `../` leads to the linked `node_modules`
 * beside it.
 */
const read = (path: string) => readFileSync(join(folder, 'android', path), 'utf8');

beforeAll(async () => {
	// Copies, so that whatever prebuild changes in these two stays in the temporary folder. The
	// folders below are links: quick to make, but a write through them would land in the project.
	for (const name of ['app.json', 'package.json']) copyFileSync(join(projectFolder, name), join(folder, name));
	for (const name of ['app', 'modules', 'node_modules', 'plugins'])
		symlinkSync(join(projectFolder, name), join(folder, name));
	// The first test expects exactly this content in `app/google-services.json`.
	writeFileSync(join(folder, 'services.json'), '{}');
	// The tests look for these very values in the output. They are spread after `process.env`
	// below, so they win over the same names set on the machine.
	const environment = {
		EXPO_OFFLINE: '1',
		EXPO_NO_TELEMETRY: '1',
		CI: '1',
		EXPO_PUBLIC_SHORT_LINK_HOST: 'go.example.org',
		APP_VERSION: '2.3.4',
		APP_VERSION_CODE: '56',
		GOOGLE_SERVICES_FILE: 'services.json'
	};
	const expo = join(folder, 'node_modules/expo/bin/cli');
	// Runs with the same Node as the tests. An exit code other than 0 rejects the promise, which
	// fails the hook rather than leaving the tests to read half a project.
	await promisify(execFile)(process.execPath, [expo, 'prebuild', '--platform', 'android', '--no-install'], {
		cwd: folder,
		env: { ...process.env, ...environment }
	});
});

// Removing the folder takes away the links themselves, not the folders of the project they point
// to.
afterAll(() => rmSync(folder, { recursive: true, force: true }));

test('a release takes its version, its key and the push service from the environment', () => {
	const gradle = read('app/build.gradle');
	expect(gradle).toContain('versionName "2.3.4"');
	expect(gradle).toContain('versionCode 56');
	expect(gradle).toContain("apply plugin: 'com.google.gms.google-services'");
	expect(gradle).toContain('signingConfig signingConfigs.release');
	expect(read('app/google-services.json')).toBe('{}');
	// The pattern collects every such line, and the list must hold exactly one: in a properties
	// file a second entry would replace the first. No line at all gives null, which fails too.
	expect(read('gradle.properties').match(/^org\.gradle\.jvmargs=.*$/gm)).toEqual([
		expect.stringContaining('-Xmx4096m')
	]);
});

test('notifications have a small icon of their own, which the system colours', () => {
	// Each of the two libraries looks up the icon under a key of its own, so the manifest needs
	// both.
	for (const drawnBy of ['expo.modules.notifications', 'com.google.firebase.messaging'])
		expect(read(manifest)).toContain(
			`"${drawnBy}.default_notification_icon" android:resource="@drawable/notification_icon"`
		);
	expect(existsSync(join(folder, 'android/app/src/main/res/drawable-mdpi/notification_icon.png'))).toBe(true);
});

test('the system finds each face by its name, also where letters slant', () => {
	const faces = readdirSync(join(folder, 'android/app/src/main/assets/fonts'));
	const weights = [400, 500, 600, 700].map(weight => `Inter-${weight}`);
	// Nine names: `custom`, four such as `Inter-400`, and four such as `Inter-400_italic`. The
	// lists must be equal, so a file too many fails as well; both are sorted because the folder's
	// order doesn't count.
	const names = ['custom', ...weights, ...weights.map(name => `${name}_italic`)];
	expect(faces.toSorted()).toEqual(names.map(name => `${name}.ttf`).toSorted());
});

test('workspaces without TLS, or with a certificate of their own authority, can be reached', () => {
	expect(read(manifest)).toContain('android:networkSecurityConfig="@xml/network_security_config"');
	const rules = read('app/src/main/res/xml/network_security_config.xml');
	expect(rules).toContain('cleartextTrafficPermitted="true"');
	expect(rules).toContain('<certificates src="user"/>');
});

test('messages and files stay out of backups and of the move to another device', () => {
	expect(read(manifest)).toContain('android:allowBackup="false"');
	expect(read(manifest)).toContain('android:dataExtractionRules="@xml/data_extraction_rules"');
	const rules = read('app/src/main/res/xml/data_extraction_rules.xml');
	// Only the opening tags split the text: the first piece is what precedes them, the next two
	// are the sections. A missing section becomes an empty string and fails the checks below.
	const [, backup = '', transfer = ''] = rules.split(/<cloud-backup>|<device-transfer>/);
	for (const domain of ['root', 'file', 'database', 'sharedpref', 'external']) {
		for (const part of [backup, transfer]) expect(part).toContain(`<exclude domain="${domain}" path="."/>`);
	}
});

test('a link opens the app once, and a new one takes the place of the old', () => {
	const activity = read('app/src/main/java/chat/sorvel/mobile/MainActivity.kt');
	// A dot doesn't match a line break, so the pattern holds the two statements to adjacent lines
	// in this order. The null keeps Android from restoring the activity's saved state.
	expect(activity).toMatch(/if \(isBroughtBack\) setIntent\(.*\)\n {4}super\.onCreate\(null\)/);
	// `setIntent` has to come before the call to `super`, as the activity otherwise goes on
	// returning the old intent from `getIntent`.
	expect(activity).toMatch(
		/override fun onNewIntent\(.*\) \{\n.*ACTION_SEND.*\n.*setIntent\(intent\)\n {4}super\.onNewIntent\(intent\)\n {2}\}\n\}/
	);
	// The name must be the one under which the JavaScript side registers its root component, or
	// React Native finds nothing to show.
	expect(activity).toContain('getMainComponentName(): String = "SorvelChatRN"');
});

test('web links below the short-link host open the app', () => {
	expect(read(manifest)).toContain('<intent-filter android:autoVerify="true"');
	for (const path of ['/room', '/invite', '/auth'])
		expect(read(manifest)).toContain(`android:scheme="https" android:host="go.example.org" android:path="${path}"`);
});

test('a call may use the microphone while the app is out of sight, and the system knows of it', () => {
	for (const name of ['RECORD_AUDIO', 'MANAGE_OWN_CALLS', 'FOREGROUND_SERVICE_MICROPHONE'])
		expect(read(manifest)).toContain(`<uses-permission android:name="android.permission.${name}"/>`);
	// The end of the tag is part of the text, so an entry without a number must have no limit
	// either: `BLUETOOTH_CONNECT` is followed by `/>` at once, `ACCESS_FINE_LOCATION` by a limit
	// of 29.
	for (const [name, last] of [['BLUETOOTH_CONNECT'], ['BLUETOOTH_SCAN'], ['ACCESS_FINE_LOCATION', 29]])
		expect(read(manifest)).toContain(`"android.permission.${name}"${last ? ` android:maxSdkVersion="${last}"` : ''}/>`);
	// With it, the library that tells the system of a call would wait for the telephone for ever on older versions.
	expect(read(manifest)).toContain('"android.permission.READ_PHONE_STATE" tools:node="remove"');
	expect(read(manifest)).toMatch(/VoiceConnectionService".*BIND_TELECOM_CONNECTION_SERVICE/);
	expect(existsSync(join(folder, 'android/app/src/main/res/drawable/phone_account_icon.xml'))).toBe(true);
});

test('the library that tells the system of calls can be reached by the app', () => {
	const library = 'node_modules/react-native-callkeep/android/src/main/java/io/wazo/callkeep/RNCallKeepModule.java';
	// The white space between annotation and method may include line breaks. Repeated names are
	// kept, which the comparison with the set relies on.
	const names = [...read(`../${library}`).matchAll(/@ReactMethod\s+public void (\w+)/g)].map(([, name]) => name);
	expect(names).toContain('displayIncomingCall');
	// React Native refuses a module that offers two methods of one name.
	expect(names).toHaveLength(new Set(names).size);
	// The system ends an app that asks for an account without the permission to read phone numbers, as when a call comes in.
	const service = read(`../${library.replace('RNCallKeepModule', 'VoiceConnectionService')}`);
	expect(service).toContain('PROPERTY_SELF_MANAGED');
	expect(service).not.toContain('getPhoneAccount(');
});

test('the app stands in the share sheet for one file or text, and for several files', () => {
	const [, activity = ''] = read(manifest).split('android:name=".MainActivity"');
	// Each piece starts behind one opening tag, so the type and the action found in it belong to
	// the same filter. One without an action gives undefined and fails the comparison, as does
	// another order.
	const filters = activity.split('<intent-filter').filter(filter => filter.includes('android:mimeType="*/*"'));
	expect(filters.map(filter => /intent\.action\.(\w+)/.exec(filter)?.[1])).toEqual(['SEND', 'SEND_MULTIPLE']);
});

test('only the site that a web view has opened may use camera and microphone', () => {
	const library = 'node_modules/react-native-webview/android/src/main/java/com/reactnativecommunity/webview';
	// This reads the installed sources, not prebuild's output, so it fails as soon as either class
	// lacks the name.
	expect(read(`../${library}/RNCWebChromeClient.java`)).toContain('openedHost');
	expect(read(`../${library}/RNCWebViewManagerImpl.kt`)).toContain('openedHost');
});
