const { withAppBuildGradle, withGradleProperties } = require('expo/config-plugins');

/** Gradle itself reads the key's settings, so that no secret is written into a file. */
const signing = `
// Without a key of its own the app is signed with the debug key: that one installs, but no store takes it.
if (System.getenv('APP_KEYSTORE')) {
    android {
        signingConfigs {
            release {
                storeFile file(rootDir.toPath().resolveSibling(System.getenv('APP_KEYSTORE')))
                storePassword System.getenv('APP_KEYSTORE_PASSWORD')
                keyAlias System.getenv('APP_KEY_ALIAS')
                keyPassword System.getenv('APP_KEY_PASSWORD') ?: System.getenv('APP_KEYSTORE_PASSWORD')
            }
        }
        buildTypes {
            release {
                signingConfig signingConfigs.release
            }
        }
    }
}
`;

/** A release build looks through some sixty libraries, for which Expo's limits are too low. */
const memory = { type: 'property', key: 'org.gradle.jvmargs', value: '-Xmx4096m -XX:MaxMetaspaceSize=1536m' };

/** What belongs to one release or to its publisher comes from the environment. */
module.exports = function withRelease(config) {
	const { APP_VERSION, APP_VERSION_CODE, GOOGLE_SERVICES_FILE } = process.env;
	const android = { ...config.android };
	if (APP_VERSION_CODE) android.versionCode = parseVersionCode(APP_VERSION_CODE);
	if (GOOGLE_SERVICES_FILE) android.googleServicesFile = GOOGLE_SERVICES_FILE;
	const release = withGradleProperties({ ...config, version: APP_VERSION || config.version, android }, gradle => {
		gradle.modResults = [...gradle.modResults.filter(({ key }) => key !== memory.key), memory];
		return gradle;
	});
	return withAppBuildGradle(release, gradle => {
		if (!gradle.modResults.contents.includes(signing)) gradle.modResults.contents += signing;
		return gradle;
	});
};

function parseVersionCode(text) {
	if (!/^[1-9]\d*$/.test(text)) throw new Error(`APP_VERSION_CODE is "${text}", but has to be a whole number above 0.`);
	return Number(text);
}
