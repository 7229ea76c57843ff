/**
 * The download of one picture, sound or video in a message. A row that comes into view looks for the copy on the device,
 * joins a download that is under way, or begins one when the user's rule for this kind of media allows it.
 */
import { useEffect, useEffectEvent, useReducer, useState } from 'react';
import type { Attachment, Person } from '@/database/models/values';
import { formatAttachmentUrl, isOfWorkspace } from '@/helpers/attachmentUrl';
import type { MediaType } from '@/helpers/fileNames';
import log from '@/lib/log';
import { useLatest } from '@/lib/react/useLatest';
import { isImageBase64 } from '@/lib/text';
import { getFileInfo } from '@/platform/files/files';
import { canShow, readsEveryServer } from '@/platform/files/transfer';
import { isNetworkLost } from '@/platform/lostNetwork';
import { type ConnectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { fetchAutoDownloadEnabled } from '@/services/media/autoDownload';
import { cancelDownload, downloadMediaFile, isDownloadActive } from '@/services/media/downloads';
import { getMediaCache } from '@/services/media/mediaCache';
import { linkOfMedia, linkToCopy, persistMessage } from '@/services/media/persistMessage';
import { useBaseUrl, useMessageUser } from '../room/roomStore';
import { useMessageId } from './messageStore';

export type DownloadStatus = 'to-download' | 'loading' | 'downloaded';

type DownloadAction = 'download_started' | 'download_succeeded' | 'cache_hit' | 'download_failed' | 'download_canceled';

const STATUS_AFTER: Readonly<Record<DownloadAction, DownloadStatus>> = {
	download_started: 'loading',
	download_succeeded: 'downloaded',
	cache_hit: 'downloaded',
	download_failed: 'to-download',
	download_canceled: 'to-download'
};

export const downloadStatusReducer = (_: DownloadStatus, action: DownloadAction): DownloadStatus =>
	STATUS_AFTER[action];

interface MediaOptions {
	file: Attachment;
	author?: Person | null;
	/** Opens the file over the whole screen. */
	showAttachment?: (attachment: Attachment) => void;
}

interface MediaView {
	status: DownloadStatus;
	/** The copy on the device, or while there is none the address to download from. */
	url: string;
	/** Calls the download off, begins it, or opens what has arrived. */
	onPress: () => void;
	/** The attachment, with `title_link` leading to the copy on the device. */
	currentFile: Attachment;
	/** The copy on the device can't be read yet. */
	isEncrypted: boolean;
}

export function useMediaAutoDownload({ file, author, showAttachment }: MediaOptions): MediaView {
	const user = useMessageUser();
	const server = useBaseUrl() ?? '';
	const messageId = useMessageId();
	const [currentFile, updateFile] = useFile(file);
	const [status, dispatch] = useReducer(downloadStatusReducer, file, statusOf);
	const startAttempt = useLatest();

	const type = mediaTypeOf(file);
	const remoteUrl = formatAttachmentUrl(linkOfMedia(file), user?.id ?? '', user?.token ?? '', server);
	const mimeType = file[`${type}_type`];
	const isEncrypted = currentFile.e2e === 'pending';

	const download = async (workspace?: ConnectedWorkspace | null) => {
		const showFromThere = () => {
			updateFile({ title_link: remoteUrl });
			dispatch('download_succeeded');
		};
		// Without a workspace there is no place for a copy.
		if (!workspace || (!readsEveryServer && !isOfWorkspace(remoteUrl, server))) {
			showFromThere();
			return;
		}
		const isLatest = startAttempt();
		dispatch('download_started');
		try {
			const { encryption, hashes } = file;
			const media = { messageId, type, mimeType, downloadUrl: remoteUrl, encryption, originalChecksum: hashes?.sha256 };
			const uri = await downloadMediaFile(media, workspace);
			updateFile({ ...linkToCopy(file, uri), ...(isEncrypted && { e2e: 'done' }) });
			dispatch('download_succeeded');
		} catch (error) {
			// A server may let everybody show its files and no page read them.
			const isShown = !file.encryption && isNetworkLost(error) && (await canShow(remoteUrl, type));
			// The user may have called it off and begun anew.
			if (!isLatest()) return;
			if (isShown) showFromThere();
			else dispatch('download_failed');
		}
	};

	const look = useEffectEvent(async (isShown: () => boolean) => {
		if (isImageBase64(remoteUrl)) {
			dispatch('cache_hit');
			return;
		}
		const workspace = currentWorkspace();
		if (statusOf(file) === 'downloaded') {
			if ((await getFileInfo(file.title_link ?? '')).exists || !isShown()) return;
			dispatch('download_failed');
		}
		const cached = await getMediaCache({ type, mimeType, urlToCache: remoteUrl }, workspace?.server);
		if (!isShown()) return;
		if (cached?.exists) {
			// An encrypted file takes its place in the cache only once it is decrypted.
			updateFile({ ...linkToCopy(file, cached.uri), ...(isEncrypted && { e2e: 'done' }) });
			dispatch('download_succeeded');
			// The workspace has sent the message anew, without the copy.
			const stored = { messageId, uri: cached.uri, url: remoteUrl, isEncrypted: !!file.encryption };
			if (workspace) await persistMessage(stored, workspace.database);
			return;
		}
		// A film that was sent from another device may be large.
		const isOwn = type === 'image' && !!user?.id && author?._id === user.id;
		if (isDownloadActive(remoteUrl) || isOwn || fetchAutoDownloadEnabled(`${type}PreferenceDownload`)) {
			await download(workspace);
		}
	});

	useEffect(() => {
		let isShown = true;
		look(() => isShown).catch(log);
		return () => {
			isShown = false;
		};
	}, []);

	const onPress = () => {
		if (status === 'loading') {
			startAttempt();
			cancelDownload(remoteUrl);
			dispatch('download_canceled');
		} else if (status === 'to-download') {
			download(currentWorkspace());
		} else if (currentFile.title_link && !isEncrypted) {
			showAttachment?.(currentFile);
		}
	};

	const url = isLocal(currentFile.title_link) ? currentFile.title_link : remoteUrl;
	return { status, url, onPress, currentFile, isEncrypted };
}

/**
 * The attachment, with what the device has found out about it. A stored message soon says the same, but a search result
 * never does, and the workspace may send a message anew at any time.
 */
function useFile(file: Attachment): [Attachment, (changes: Partial<Attachment>) => void] {
	const [changes, setChanges] = useState<Partial<Attachment>>();
	return [changes ? { ...file, ...changes } : file, setChanges];
}

const mediaTypeOf = ({ image_url, video_url, audio_url }: Attachment): MediaType =>
	image_url ? 'image' : video_url ? 'video' : audio_url ? 'audio' : 'image';

const statusOf = ({ title_link, e2e }: Attachment): DownloadStatus =>
	isLocal(title_link) && e2e !== 'pending' ? 'downloaded' : 'to-download';

const isLocal = (link: string | undefined): link is string => !!link?.startsWith('file://');
