import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { deleteFile, getFileInfo } from '@/platform/files/files';
import { keepAwake } from '@/platform/keepAwake';
import type { Recorder, Recording } from '@/platform/sound/soundTypes';
import { useWorkspace } from '@/server/useWorkspace';
import { audioManager, getAudioKey } from '@/services/media/audioManager';
import { useIsLocked } from '@/services/session/localAuthentication';
import { sendFileMessage, UploadNotStarted } from '@/services/uploads/sendFileMessage';
import { useRoomContext } from '../../room/RoomContext';
import { useCanUploadFile } from '../attachments/useCanUploadFile';
import { useMessageComposerApi } from '../composerStore';
import { startPatiently } from './startPatiently';

/** Records from the first moment on. Whatever closes the composer's recorder switches the microphone off. */
export function useRecording(rid: string) {
	const { tmid } = useRoomContext();
	const workspace = useWorkspace();
	const canUpload = useCanUploadFile(rid);
	const { setRecordingAudio, setFocused } = useMessageComposerApi();
	const [seconds, setSeconds] = useState(0);
	/** There once the user has stopped, to be listened to. */
	const [recording, setRecording] = useState<Recording>();
	const starting = useRef<Promise<Recorder>>(undefined);
	const isSent = useRef(false);
	const isClosed = useRef(false);

	const close = () => setRecordingAudio(false);

	const giveUp = useEffectEvent((error: unknown) => {
		log(error);
		showErrorAlert(i18n.t('Recording_failed'));
		close();
	});

	useEffect(() => {
		const closing = new AbortController();
		isClosed.current = false;
		const { signal } = closing;
		const letSleep = keepAwake();
		// It would be heard in the recording.
		audioManager.pauseAudio();
		starting.current = startPatiently({ signal, onDuration: millis => setSeconds(Math.floor(millis / 1000)) });
		starting.current.catch(error => !signal.aborted && giveUp(error));
		return () => {
			closing.abort();
			isClosed.current = true;
			letSleep();
			// The buttons here had the focus, and nothing in the composer has it now.
			setFocused(false);
		};
	}, [setFocused]);

	useEffect(() => {
		if (!recording) return;
		const { uri } = recording;
		return () => {
			audioManager.unloadAudio(getAudioKey({ rid, uri }));
			if (!isSent.current) deleteFile(uri).catch(log);
		};
	}, [recording, rid]);

	async function goReview(): Promise<void> {
		const recorder = await starting.current?.catch(() => undefined);
		if (!recorder) return;
		try {
			const stopped = await recorder.stop();
			if (isClosed.current) await deleteFile(stopped.uri);
			// Pressed twice, the button gives the same file twice, which would be deleted in favour of itself.
			else setRecording(before => before ?? stopped);
		} catch (error) {
			if (!isClosed.current) giveUp(error);
		}
	}

	// Nobody sees any more that the microphone is on.
	const stopUnseen = useEffectEvent(() => {
		if (!recording) void goReview();
	});
	useFocusEffect(useCallback(() => () => stopUnseen(), []));
	const isLocked = useIsLocked();
	useEffect(() => {
		if (isLocked) stopUnseen();
	}, [isLocked]);

	async function sendAudio(): Promise<void> {
		if (!recording) return;
		if (!canUpload) {
			showErrorAlert(i18n.t('error-not-permission-to-upload-file'));
			return;
		}
		isSent.current = true;
		close();
		const { uri: path, type, extension } = recording;
		try {
			const { size } = await getFileInfo(path);
			const file = { path, name: `${Date.now()}${extension}`, type, size, store: 'Uploads' };
			await sendFileMessage(rid, file, tmid, workspace);
		} catch (error) {
			// Any other failed upload can be tried again from the room.
			if (error instanceof UploadNotStarted) tellFailure(error);
			else log(error);
		}
	}

	return { seconds, recording, cancelRecording: close, goReview, sendAudio };
}
