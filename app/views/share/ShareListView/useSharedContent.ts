import { useState } from 'react';
import { useAnswer } from '@/lib/react/useAnswer';
import type { PickedFile } from '@/platform/files/pickerTypes';
import { readSharedFiles } from '@/services/uploads/sharedFiles';
import { store } from '@/store/holder';

interface SharedContent {
	readonly text?: string;
	readonly attachments: readonly PickedFile[];
}

/** What has been shared, once its files have come. */
export function useSharedContent(): SharedContent | undefined {
	const [{ text, mediaUris, isComing }] = useState(() => store.getState().share.params);
	// While it is coming there is nothing to read: this screen then opens anew.
	const read = useAnswer(() => !isComing && readSharedFiles(mediaUris), [mediaUris, isComing]);
	return read && { text, attachments: read.files };
}
