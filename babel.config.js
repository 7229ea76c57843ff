module.exports = api => {
	const plugins = [require.resolve('./scripts/storyOrder')];
	// Jest runs every module as a script, where nothing can be imported later.
	if (api.env('test')) plugins.push('dynamic-import-node');
	return { presets: ['babel-preset-expo'], plugins };
};
