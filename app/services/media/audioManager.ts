/**
 * The one owner of the sounds of audio messages. A sound stays loaded when its player scrolls out of view, and at most one
 * plays. When one has ended, the next message goes on by itself if it is a sound too and its player is in front.
 */
import { Q } from '@nozbe/watermelondb';
import { findMessage, getMessageById, getThreadMessageById } from '@/database/lookups/messages';
import { activeDatabase } from '@/database/manager';
import type { Message } from '@/database/models/workspace/Message';
import type { MessageRecord } from '@/database/models/workspace/MessageRecord';
import type { ThreadMessage } from '@/database/models/workspace/ThreadMessage';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';
import { emitter } from '@/lib/signals/emitter';
import { keepAwake } from '@/platform/keepAwake';
import { openSound } from '@/platform/sound/playback';
import type { Sound, SoundStatus } from '@/platform/sound/soundTypes';

export interface AudioSource {
	/** Absent for a recording that hasn't been sent. */
	readonly msgId?: string;
	readonly rid: string;
	readonly uri: string;
}

type StatusListener = (status: SoundStatus) => void;

interface LoadedAudio extends AudioSource {
	readonly loading: Promise<Sound>;
	sound?: Sound;
	listener?: StatusListener;
	/** Stops following the message. */
	forget?: () => void;
}

export const getAudioKey = ({ msgId, rid, uri }: AudioSource): string => [msgId, rid, uri].join('-');

class AudioManagerClass {
	private readonly audioQueue = new Map<string, LoadedAudio>();
	/** The keys of the players on the screen in front. */
	private readonly audiosRendered = new Set<string>();
	/** The key of the sound that plays or is about to. */
	private audioPlaying = '';
	private letSleep: (() => void) | undefined;

	addAudioRendered(key: string): void {
		this.audiosRendered.add(key);
	}

	removeAudioRendered(key: string): void {
		this.audiosRendered.delete(key);
	}

	/** Resolves with the sound's key. Rejects when the file is no sound that this device can play. */
	async loadAudio(source: AudioSource): Promise<string> {
		const key = getAudioKey(source);
		const known = this.audioQueue.get(key);
		if (known) {
			await known.loading;
			return key;
		}
		const loading = openSound(source.uri, status => this.onPlaybackStatusUpdate(key, status));
		const audio: LoadedAudio = { ...source, loading };
		this.audioQueue.set(key, audio);
		this.endWithMessage(key, audio).catch(log);
		try {
			audio.sound = await loading;
		} catch (error) {
			if (this.audioQueue.get(key) === audio) this.audioQueue.delete(key);
			throw error;
		}
		return key;
	}

	async playAudio(key: string): Promise<void> {
		const sound = this.audioQueue.get(key)?.sound;
		if (!sound) return;
		if (this.audioPlaying !== key) this.pauseAudio();
		this.audioPlaying = key;
		emitter.emit('audioFocused', key);
		try {
			await sound.play();
		} catch (error) {
			if (this.audioPlaying === key) this.audioPlaying = '';
			throw error;
		}
	}

	pauseAudio(): void {
		const sound = this.audioQueue.get(this.audioPlaying)?.sound;
		this.audioPlaying = '';
		sound?.pause();
		this.stayAwake(false);
	}

	setPositionAsync(key: string, positionMillis: number): void {
		this.audioQueue.get(key)?.sound?.seek(positionMillis);
	}

	setRateAsync(key: string, rate = 1): void {
		this.audioQueue.get(key)?.sound?.setRate(rate);
	}

	/** Tells at once how things stand, and then every change, until another player asks for the same sound. */
	setOnPlaybackStatusUpdate(key: string, listener: StatusListener): void {
		const audio = this.audioQueue.get(key);
		if (!audio) return;
		audio.listener = listener;
		if (audio.sound) listener(audio.sound.status());
	}

	/** For the room's end. Sounds that are still loading go too. */
	unloadRoomAudios(rid: string): void {
		for (const [key, audio] of this.audioQueue) if (audio.rid === rid) this.unloadAudio(key);
	}

	unloadAudio(key: string): void {
		const audio = this.audioQueue.get(key);
		if (!audio) return;
		if (this.audioPlaying === key) this.pauseAudio();
		this.audioQueue.delete(key);
		audio.forget?.();
		audio.loading.then(
			sound => sound.unload(),
			() => {}
		);
	}

	/** Whoever deletes a message doesn't want to be heard any more. */
	private async endWithMessage(key: string, audio: LoadedAudio): Promise<void> {
		if (!audio.msgId) return;
		const message: MessageRecord | null = await findMessage(audio.msgId, activeDatabase());
		const unload = () => {
			if (this.audioQueue.get(key) === audio) this.unloadAudio(key);
		};
		// Some workspaces keep a deleted message, without its files.
		const following = message?.observe().subscribe({ next: ({ t }) => t === 'rm' && unload(), complete: unload });
		audio.forget = () => following?.unsubscribe();
		if (this.audioQueue.get(key) !== audio) audio.forget();
	}

	private onPlaybackStatusUpdate(key: string, status: SoundStatus): void {
		const audio = this.audioQueue.get(key);
		audio?.listener?.(status);
		if (this.audioPlaying !== key) return;
		this.stayAwake(status.isPlaying);
		if (!audio || !status.didJustFinish) return;
		this.audioPlaying = '';
		emitter.emit('audioFocused', '');
		this.playNextAudioInSequence(audio).catch(log);
	}

	private async playNextAudioInSequence({ msgId, rid }: AudioSource): Promise<void> {
		if (!msgId) return;
		const next = await getNextAudioMessage(msgId, rid, activeDatabase());
		const key = next && this.getNextAudioKey(next, rid);
		// The user may have started another one meanwhile.
		if (key && !this.audioPlaying) await this.playAudio(key);
	}

	/** The message's first attachment, if it is a sound that is loaded and in front. */
	private getNextAudioKey({ id, attachments }: Message | ThreadMessage, rid: string): string | undefined {
		const [first] = attachments ?? [];
		if (!first?.audio_url) return undefined;
		const ready = [...this.audioQueue].filter(
			([key, audio]) => audio.msgId === id && audio.rid === rid && this.audiosRendered.has(key)
		);
		const [key] = ready.find(([, { uri }]) => uri === first.title_link) ?? ready[0] ?? [];
		return key;
	}

	/** The user may watch what is said, and no tap keeps the screen on meanwhile. */
	private stayAwake(isPlaying: boolean): void {
		if (isPlaying) {
			this.letSleep ??= keepAwake();
		} else {
			this.letSleep?.();
			this.letSleep = undefined;
		}
	}
}

/** What follows a message in its room, or a reply in its thread. */
export async function getNextAudioMessage(
	msgId: string,
	rid: string,
	database: WorkspaceDatabase
): Promise<Message | ThreadMessage | undefined> {
	const message = await getMessageById(msgId, null, database);
	const reply = message ? null : await getThreadMessageById(msgId, database);
	const { ts } = message ?? reply ?? {};
	if (!ts) return undefined;
	const first = [Q.where('ts', Q.gt(ts.getTime())), Q.sortBy('ts', Q.asc), Q.take(1)];
	const tmid = reply?.rid ?? (message && 'tmid' in message ? message.tmid : null);
	const messages = database.get(MESSAGES_TABLE);
	if (!tmid) return (await messages.query(Q.where('rid', rid), Q.where('tmid', null), ...first).fetch())[0];
	// The replies of a thread that has been opened are stored by themselves; others have come with the room.
	const found = await Promise.all([
		database
			.get(THREAD_MESSAGES_TABLE)
			.query(Q.where('rid', tmid), ...first)
			.fetch(),
		messages.query(Q.where('tmid', tmid), ...first).fetch()
	]);
	return found.flat().sort((a, b) => Number(a.ts) - Number(b.ts))[0];
}

export const audioManager = new AudioManagerClass();
