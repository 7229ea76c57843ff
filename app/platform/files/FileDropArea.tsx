import type { FileDropAreaProps } from './pickerTypes';

/** On devices files come by the pickers, and from other apps by the share screen. */
export function FileDropArea(_: FileDropAreaProps) {
	return null;
}
