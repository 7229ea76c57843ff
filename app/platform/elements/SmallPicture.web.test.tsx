import { act, render } from '@testing-library/react';
import { retryMissingPictures } from './missingPictures';
import { SmallPicture } from './SmallPicture';

test('a picture that did not come is asked for once more when there is a connection again', () => {
	const loading = jest.spyOn(globalThis, 'Image');
	const { container } = render(<SmallPicture uri='https://chat.example/avatar/bob' style={{ width: 36 }} />);
	const before = container.firstChild;
	act(retryMissingPictures);
	expect(container.firstChild).toBe(before);

	loading.mock.results[0]?.value.dispatchEvent(new Event('error'));
	act(retryMissingPictures);
	// A browser loads a background anew only for another element.
	expect(container.firstChild).not.toBe(before);
	expect(loading).toHaveBeenCalledTimes(2);
	act(retryMissingPictures);
	expect(loading).toHaveBeenCalledTimes(2);
});
