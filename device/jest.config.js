module.exports = {
	projects: ['<rootDir>/day.config.js'],
	// The app keeps timers and connections for as long as it runs.
	forceExit: true
};
