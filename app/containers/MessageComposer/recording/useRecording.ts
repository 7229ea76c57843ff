import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { keepLayout } from '@/lib/navigation/layouts';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { noteWriting } from '@/lib/waits/writing';
import { deleteFile, getFileInfo } from '@/platform/files/files';
import { keepAwake } from '@/platform/keepAwake';
import type { Recorder } from '@/platform/sound/soundTypes';
import { useWorkspace } from '@/server/useWorkspace';
import { audioManager, getAudioKey } from '@/services/media/audioManager';
import { useIsLocked } from '@/services/session/localAuthentication';
import { sendFileMessage, UploadNotStarted } from '@/services/uploads/sendFileMessage';
import { useRoomContext } from '../../room/RoomContext';
import { useCanUploadFile } from '../attachments/useCanUploadFile';
import { useBegun, useKeptRecording, useMessageComposerApi } from '../composerStore';
import { startPatiently } from './startPatiently';

/**
 * Records from the first moment on. Whatever closes the composer's recorder switches the microphone off. What has been said
 * waits there until it is sent or deleted, also while the user is elsewhere.
 */
export function useRecording(rid: string) {
	const { tmid } = useRoomContext();
	const workspace = useWorkspace();
	const canUpload = useCanUploadFile(rid);
	const screen = useNavigation();
	const { setFocused } = useMessageComposerApi();
	const { getState } = useBegun();
	const { startRecording: openRecorder, keepRecording, takeRecording } = getState().actions;
	const kept = useKeptRecording();
	/** There once the user has stopped, to be listened to. */
	const recording = kept && 'uri' in kept ? kept : undefined;
	const [seconds, setSeconds] = useState(0);
	const recorder = useRef<Promise<Recorder>>(undefined);

	const { giveUp, stop } = useStableHandlers({
		giveUp(error: unknown): void {
			log(error);
			if (!getState().recordingAudio) return;
			takeRecording();
			// Whoever has left in the first moment has said nothing that could be lost.
			if (seconds > 0 || screen.isFocused()) showErrorAlert(i18n.t('Recording_failed'));
		},
		stop(): void {
			const { recordingAudio, recording: stopped } = getState();
			if (!recordingAudio || stopped || !recorder.current) return;
			keepRecording(recorder.current.then(running => running.stop())).catch(giveUp);
		}
	});

	useEffect(() => {
		const letSleep = keepAwake();
		// A tablet may be turned while somebody speaks.
		const releaseLayout = keepLayout();
		return () => {
			letSleep();
			releaseLayout();
			// The buttons here had the focus, and nothing in the composer has it now.
			setFocused(false);
		};
	}, [setFocused]);

	useEffect(() => {
		// The same thread may be open twice, and shows this in both screens.
		if (getState().recording || !screen.isFocused()) return;
		const closing = new AbortController();
		const { signal } = closing;
		// It would be heard in the recording.
		audioManager.pauseAudio();
		const onDuration = (millis: number) => {
			// An app's form that comes now would cut off the rest.
			noteWriting();
			setSeconds(Math.floor(millis / 1000));
		};
		recorder.current = startPatiently({ signal, onDuration });
		recorder.current.catch(error => !signal.aborted && giveUp(error));
		return () => {
			if (getState().recordingAudio) stop();
			else closing.abort();
		};
	}, [getState, giveUp, screen, stop]);

	useEffect(() => {
		if (!recording) return;
		const { uri } = recording;
		return () => audioManager.unloadAudio(getAudioKey({ rid, uri }));
	}, [recording, rid]);

	// Nobody sees any more that the microphone is on.
	useFocusEffect(useCallback(() => stop, [stop]));
	const isLocked = useIsLocked();
	useEffect(() => {
		if (isLocked) stop();
	}, [isLocked, stop]);

	function cancelRecording(): void {
		takeRecording();
		if (recording) deleteFile(recording.uri).catch(log);
	}

	async function sendAudio(): Promise<void> {
		if (!recording) return;
		if (!canUpload) {
			showErrorAlert(i18n.t('error-not-permission-to-upload-file'));
			return;
		}
		takeRecording();
		const { uri: path, type, extension } = recording;
		try {
			const { size } = await getFileInfo(path);
			const file = { path, name: `${Date.now()}${extension}`, type, size, store: 'Uploads' };
			await sendFileMessage(rid, file, tmid, workspace);
		} catch (error) {
			// Any other failed upload can be tried again from the room.
			if (!(error instanceof UploadNotStarted)) return log(error);
			tellFailure(error);
			openRecorder(recording);
		}
	}

	return { seconds, recording, cancelRecording, goReview: stop, sendAudio };
}
