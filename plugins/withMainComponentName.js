const { withMainActivity } = require('expo/config-plugins');

const mainComponentName = /(getMainComponentName\(\): String = )"[^"]*"/;

/**
 * The generated Android activity looks for a root component called "main"; ours is registered under the
 * application's own name.
 */
module.exports = function withMainComponentName(config, { name }) {
	return withMainActivity(config, activity => {
		const { contents } = activity.modResults;
		if (!mainComponentName.test(contents)) throw new Error('The main activity names no root component.');
		activity.modResults.contents = contents.replace(mainComponentName, `$1"${name}"`);
		return activity;
	});
};
