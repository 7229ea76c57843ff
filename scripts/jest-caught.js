const { inspect } = require('node:util');

/** Called for whatever happens to a test: when it has failed, shows the errors that the app has caught in it. */
module.exports = async function tellCaughtErrors({ name, test }) {
	if (name !== 'test_done') return;
	const caught = this.global.__caughtErrors?.splice(0) ?? [];
	if (!test.errors.length) return;
	for (const error of caught) process.stderr.write(`Caught by the app in "${test.name}": ${inspect(error)}\n`);
};
