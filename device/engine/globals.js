/** What React Native and Expo install before the app's first module runs, and their presets leave out. */
// biome-ignore lint/suspicious/noReactNativeDeepImports: nothing public installs them
require('react-native/Libraries/Core/setUpXHR');
// biome-ignore lint/suspicious/noReactNativeDeepImports: as above
global.Blob = require('react-native/Libraries/Blob/Blob').default;
require('expo/src/winter/FormData').installFormDataPatch(FormData);
// Each is loaded when first asked for, which has to be before a restart loads all modules anew.
void [global.AbortController, global.AbortSignal, global.WebSocket];
