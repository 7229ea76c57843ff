const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The build's settings are written into the modules, so a module that was compiled with others is of no use.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = JSON.stringify(settings.sort());

// A phone compiles nothing while it runs and starts several times slower than a desk, so there each module runs when it is
// first needed. A browser has it all at once, and would only spend time on looking modules up.
config.transformer.getTransformOptions = async (_entryPoints, { platform }) => ({
	transform: { experimentalImportSupport: true, inlineRequires: platform !== 'web' }
});

module.exports = config;
