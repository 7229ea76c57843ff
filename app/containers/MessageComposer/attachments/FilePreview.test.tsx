/*
 * Checks that a failed picture gives way to an icon, and that the failure counts only for its own
 * path.
 */
import { fireEvent, render } from '@testing-library/react';
import { FilePreview } from './FilePreview';

test('a picture that the device cannot draw shows the sign of a file, and the next one is tried again', () => {
	const preview = (path: string) => (
		<FilePreview attachment={{ path, mime: 'image/heic' }} style={{ width: 64, height: 64 }} iconSize={32} />
	);
	const { container, rerender } = render(preview('blob:first'));
	const picture = () => container.querySelector('img');
	fireEvent.error(picture() as HTMLImageElement);
	expect(picture()).toBeNull();
	expect(container.textContent).not.toBe('');
	// The same component stays mounted, so it still remembers the failure of 'blob:first'.
	rerender(preview('blob:second'));
	expect(picture()).not.toBeNull();
});
