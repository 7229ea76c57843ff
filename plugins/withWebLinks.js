/**
 * Has the links below the build's short-link host open the app. The host's other pages, such as the help, stay with the
 * browser.
 */
module.exports = function withWebLinks(config) {
	const host = process.env.EXPO_PUBLIC_SHORT_LINK_HOST;
	if (!host) return config;
	const links = {
		action: 'VIEW',
		autoVerify: true,
		category: ['BROWSABLE', 'DEFAULT'],
		data: ['/room', '/invite', '/auth'].map(path => ({ scheme: 'https', host, path }))
	};
	const intentFilters = [...(config.android?.intentFilters ?? []), links];
	return { ...config, android: { ...config.android, intentFilters } };
};
