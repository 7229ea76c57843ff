/** `expo-audio`: a recording is a file of silent frames. Its player doesn't know how long such a file is. */
const { require: node } = global.__node;
const fs = node('node:fs');
const { fileURLToPath } = node('node:url');
const { SharedObject, modules } = global.expo;
const { granted, nothing, provide } = require('./expoModules');

/**
 * Shared by all recorders, so that each preparation gets a file name of its own.
 */
let recordings = 0;
class AudioRecorder extends SharedObject {
	constructor(options) {
		super();
		if (typeof options?.extension !== 'string') throw new Error("Missing field 'extension'");
		this.options = options;
	}
	/**
	 * This only settles the name. The file itself is written in `stop`.
	 */
	async prepareToRecordAsync({ extension, outputFormat, audioEncoder }) {
		if (outputFormat !== 'aac_adts' || audioEncoder !== 'aac') throw new Error('Unexpected settings');
		recordings += 1;
		this.file = `${modules.FileSystem.cacheDirectory}/Audio/recording-${recordings}${extension}`;
		this.isPrepared = true;
	}
	get uri() {
		if (this.isReleased) throw new Error('Cannot use shared object that was already released');
		return this.file ?? '';
	}
	release() {
		this.isReleased = true;
	}
	record() {
		// Without a preparation before it, this does nothing, and `getStatus` goes on saying that
		// nothing is recorded.
		if (this.isPrepared) this.since = Date.now();
	}
	async stop() {
		// Reading `uri` throws once the recorder is released, so `stop` has to come before
		// `release`.
		const place = fileURLToPath(this.uri);
		fs.mkdirSync(node('node:path').dirname(place), { recursive: true });
		// 13 bytes, forty times, make 520. They begin with 0xff, by which `AudioPlayer` knows such
		// a file.
		fs.writeFileSync(place, Buffer.from('fff15c4001bffc00c800802380'.repeat(40), 'hex'));
	}
	getStatus() {
		return { canRecord: this.isPrepared, isRecording: Boolean(this.since), durationMillis: Date.now() - this.since };
	}
}

/** They hold the system's tracks, of which an app has forty, and sound until they are paused or released. */
const players = new Set();
global.__device.players = players;

class AudioPlayer extends SharedObject {
	constructor({ uri }) {
		super();
		// A local file has to exist already, since its first byte is read here. With 0xff the
		// duration is 0, for everything else it is 1.
		const isBare = uri.startsWith('file:') && fs.readFileSync(fileURLToPath(uri))[0] === 0xff;
		this.status = { isLoaded: true, playing: false, currentTime: 0, duration: isBare ? 0 : 1, didJustFinish: false };
		// Checked before this player is added: with forty held, the forty-first is still made, but
		// has the error in its status.
		if (players.size === 40) Object.assign(this.status, { isLoaded: false, error: 'AudioTrack init failed' });
		players.add(this);
	}
	/** As the native side finds it. */
	get own() {
		// Being in `players` means being alive. Members that merely read `own` do so for this
		// error.
		if (!players.has(this)) throw new Error('Cannot use shared object that was already released');
		return this;
	}
	get currentStatus() {
		// A copy, so that a status handed out earlier doesn't change with the player.
		return { ...this.own.status };
	}
	get playing() {
		return this.own.status.playing;
	}
	get currentTime() {
		return this.own.status.currentTime;
	}
	set loop(isLooping) {
		this.own.isLooping = isLooping;
	}
	set shouldCorrectPitch(_) {
		this.own;
	}
	/**
	 * Every change of the status goes through here, so that listeners get the whole status after
	 * it, not just the change.
	 */
	tell(change) {
		Object.assign(this.own.status, change);
		this.emit('playbackStatusUpdate', this.currentStatus);
	}
	play() {
		this.tell({ playing: true });
	}
	pause() {
		this.tell({ playing: false });
	}
	/** It only forgets the player, which goes on. */
	remove() {
		this.own;
	}
	setPlaybackRate() {
		this.own;
	}
	async seekTo(currentTime) {
		this.tell({ currentTime });
	}
	release() {
		// This frees one of the forty places, which `remove` does not.
		players.delete(this);
	}
}

provide({
	ExpoAudio: {
		AudioRecorder,
		AudioPlayer,
		AudioPlaylist: class extends SharedObject {},
		AudioStream: class extends SharedObject {},
		setAudioModeAsync: nothing,
		requestNotificationPermissionsAsync: granted,
		getRecordingPermissionsAsync: granted,
		requestRecordingPermissionsAsync: granted
	}
});
