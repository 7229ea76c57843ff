import { useEffect, useState } from 'react';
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
	const [content, setContent] = useState<SharedContent>();
	useEffect(() => {
		// Then this screen opens anew.
		if (isComing) return;
		let isWanted = true;
		void readSharedFiles(mediaUris).then(({ files }) => isWanted && setContent({ text, attachments: files }));
		return () => {
			isWanted = false;
		};
	}, [text, mediaUris, isComing]);
	return content;
}
