/** The system's pickers of pictures and files. The user takes what the test has put into `device.picked`. */
const { granted, provide } = require('./expoModules');

const pick = async () => ({ canceled: false, assets: global.__device.picked });

provide({
	ExponentImagePicker: {
		requestCameraPermissionsAsync: granted,
		launchImageLibraryAsync: pick,
		launchCameraAsync: pick
	},
	ExpoDocumentPicker: { getDocumentAsync: pick }
});
