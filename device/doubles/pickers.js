/**
 * The system's pickers of pictures and files. The user takes what the test has put into `device.picked`. With
 * `device.endsWhilePicking` the app hears nothing of it before its next start.
 */
const { granted, provide } = require('./expoModules');

const { __device: device } = global;

const pick = async () => ({ canceled: false, assets: device.picked });
const pickMedia = () => {
	if (!device.endsWhilePicking) return pick();
	device.endsWhilePicking = false;
	device.isPickPending = true;
	return new Promise(() => {});
};

provide({
	ExponentImagePicker: {
		getCameraPermissionsAsync: granted,
		requestCameraPermissionsAsync: granted,
		launchImageLibraryAsync: pickMedia,
		launchCameraAsync: pickMedia,
		async getPendingResultAsync() {
			if (!device.isPickPending) return null;
			device.isPickPending = false;
			return pick();
		}
	},
	ExpoDocumentPicker: { getDocumentAsync: pick }
});
