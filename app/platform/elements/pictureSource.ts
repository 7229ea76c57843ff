/** The address from which a view of React Native may draw a picture from outside. On devices it draws no drawings (SVG). */
export const usePictureSource = (
	address: string | undefined,
	_mustBeRead?: boolean,
	_onError?: () => void
): string | undefined => address;
