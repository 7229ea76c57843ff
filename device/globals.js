// What React Native installs before the app's first module runs. The preset leaves it out.
// biome-ignore lint/suspicious/noReactNativeDeepImports: nothing public installs them
require('react-native/Libraries/Core/setUpXHR');
// biome-ignore lint/suspicious/noReactNativeDeepImports: as above
global.Blob = require('react-native/Libraries/Blob/Blob').default;
// They belong together, and are loaded when first asked for.
void [global.AbortController, global.AbortSignal];
