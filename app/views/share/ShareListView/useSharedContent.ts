import { useEffect, useState } from 'react';
import type { PickedFile } from '@/platform/files/pickerTypes';
import { readSharedFiles } from '@/services/uploads/sharedFiles';
import { store } from '@/store/holder';

interface SharedContent {
	readonly text?: string;
	readonly attachments: readonly PickedFile[];
}

/** What has been shared, once its files have been looked up. */
export function useSharedContent(): SharedContent | undefined {
	const [{ text, mediaUris }] = useState(() => store.getState().share.params);
	const [content, setContent] = useState<SharedContent>();
	useEffect(() => {
		let isWanted = true;
		void readSharedFiles(mediaUris).then(({ files }) => isWanted && setContent({ text, attachments: files }));
		return () => {
			isWanted = false;
		};
	}, [text, mediaUris]);
	return content;
}
