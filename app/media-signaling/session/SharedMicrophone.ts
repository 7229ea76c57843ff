import { closeTrack, onTrackLost, openMicrophoneTrack } from '@/platform/calls/microphone';
import type { MediaTrack } from '@/platform/calls/peerTypes';
import type { ClientMediaCall } from './ClientMediaCall';

/** The microphone that all calls of a session share. It is on for as long as one of them needs it. */
export class SharedMicrophone {
	track: MediaTrack | null = null;
	private deviceId?: string;
	private currentDeviceId?: string;
	private updating?: Promise<void>;
	private isOutdated = false;

	constructor(
		private readonly calls: () => readonly ClientMediaCall[],
		/** It can't be switched on, and the calls that need it have ended. */
		private readonly onFailure: () => void
	) {}

	setDeviceId(deviceId: string): Promise<void> {
		this.deviceId = deviceId;
		return this.update();
	}

	/** What happens while an update runs is looked at after it. */
	update(): Promise<void> {
		this.isOutdated = true;
		this.updating ??= this.followAll();
		return this.updating;
	}

	/** One muted or held call silences the microphone for all. */
	followSilence(): void {
		if (!this.track) return;
		const isSilent = this.users().some(({ media }) => media.muted || media.held);
		if (this.track.enabled === isSilent) this.track.enabled = !isSilent;
	}

	private users(): ClientMediaCall[] {
		return this.calls().filter(({ media }) => media.mayNeedInputTrack);
	}

	private isNeeded(): boolean {
		return this.calls().some(({ media }) => media.needsInputTrack);
	}

	private async followAll(): Promise<void> {
		while (this.isOutdated) {
			this.isOutdated = false;
			// A call that can't take the track ends by its own limits.
			await this.follow().catch(() => {});
		}
		this.updating = undefined;
	}

	private async follow(): Promise<void> {
		const isOther = Boolean(this.deviceId) && this.deviceId !== this.currentDeviceId;
		if (this.track && (isOther || !this.isNeeded())) await this.handOver(null);
		if (!this.track && this.isNeeded()) await this.start();
		const { track } = this;
		for (const { media } of this.users()) if (track && media.isMissingInputTrack) await media.setInputTrack(track);
	}

	private async start(): Promise<void> {
		const { deviceId } = this;
		const track = await openMicrophoneTrack(deviceId).catch(() => undefined);
		if (!track) {
			const ended = this.calls().filter(({ media }) => media.needsInputTrack);
			for (const call of ended) call.hangup('input-error');
			if (ended.length) this.onFailure();
		} else if (this.isNeeded()) {
			this.currentDeviceId = deviceId;
			onTrackLost(track, () => void this.replace(track));
			await this.handOver(track);
		} else {
			closeTrack(track);
		}
	}

	/** Another one may be there. Without any the calls end, and the user is told. */
	private async replace(track: MediaTrack): Promise<void> {
		if (this.track !== track) return;
		this.deviceId = undefined;
		await this.handOver(null);
		await this.update();
	}

	private async handOver(track: MediaTrack | null): Promise<void> {
		const before = this.track;
		this.track = track;
		this.followSilence();
		try {
			for (const { media } of this.calls()) await media.setInputTrack(track);
		} finally {
			if (before) closeTrack(before);
		}
	}
}
