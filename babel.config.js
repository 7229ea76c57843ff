module.exports = api => {
	// Jest runs every module as a script, where nothing can be imported later.
	const plugins = api.env('test') ? ['dynamic-import-node'] : [];
	return { presets: ['babel-preset-expo'], plugins };
};
