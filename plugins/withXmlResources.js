const { copyFileSync, mkdirSync } = require('node:fs');
const { basename, join } = require('node:path');
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins');

/**
 * Hands the Android application files of settings: each property is the attribute of the manifest that names the file,
 * each value the file's path in this project.
 */
module.exports = function withXmlResources(config, files) {
	return withAndroidManifest(withDangerousMod(config, ['android', copyFiles]), manifest => {
		const application = AndroidConfig.Manifest.getMainApplicationOrThrow(manifest.modResults);
		for (const [attribute, file] of Object.entries(files))
			application.$[`android:${attribute}`] = `@xml/${basename(file, '.xml')}`;
		return manifest;
	});

	async function copyFiles(project) {
		const { projectRoot, platformProjectRoot } = project.modRequest;
		const folder = join(platformProjectRoot, 'app/src/main/res/xml');
		mkdirSync(folder, { recursive: true });
		for (const file of Object.values(files)) copyFileSync(join(projectRoot, file), join(folder, basename(file)));
		return project;
	}
};
