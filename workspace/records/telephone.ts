/** The far end of a telephone number: it sends back all that it hears, so that callers can try out their line. */
import type { RTCPeerConnection } from 'werift';

/** What a key sounds like, by its row and its column, in hertz. */
const ROWS = [697, 770, 852, 941];
const COLUMNS = [1209, 1336, 1477, 1633];
const KEYS = '123A456B789C*0#D';

/** Telephones send so many samples a second. */
const RATE = 8000;

/** How long a key sounds, in seconds. */
const TONE = 0.25;

export class Telephone {
	private connection?: RTCPeerConnection;
	/** The rest of the tones that it hears at the moment. */
	private sounding: number[] = [];

	/** Resolves with the answer to what the caller's device offers. */
	async answer(sdp: string): Promise<string> {
		this.connection ??= await this.pickUp();
		await this.connection.setRemoteDescription({ type: 'offer', sdp });
		await this.connection.setLocalDescription(await this.connection.createAnswer());
		// The library gives the line up when the caller holds.
		return (this.connection.localDescription?.sdp ?? '').replace('m=audio 0 ', 'm=audio 9 ');
	}

	/** The line carries keys as tones, in place of the voice. */
	hear(key: string): void {
		const index = KEYS.indexOf(key);
		if (index < 0) return;
		const frequencies = [ROWS[Math.floor(index / 4)] ?? 0, COLUMNS[index % 4] ?? 0];
		for (let sample = 0; sample < TONE * RATE; sample++) {
			const waves = frequencies.map(hertz => Math.sin((2 * Math.PI * hertz * sample) / RATE));
			this.sounding.push(toMuLaw(0.3 * waves.reduce((sum, wave) => sum + wave)));
		}
	}

	hangUp(): void {
		void this.connection?.close();
	}

	/** Few need it, and it takes a moment to load. */
	private async pickUp(): Promise<RTCPeerConnection> {
		const { RTCPeerConnection, RTCRtpCodecParameters } = await import('werift');
		const codec = new RTCRtpCodecParameters({ mimeType: 'audio/PCMU', clockRate: RATE, channels: 1, payloadType: 0 });
		const connection = new RTCPeerConnection({ iceServers: [], codecs: { audio: [codec] } });
		const { sender, onTrack } = connection.addTransceiver('audio', { direction: 'sendrecv' });
		// Without one of ours the library asks a server on the internet for its own address, and waits for the answer.
		for (const transport of connection.iceTransports) transport.connection.stunServer = undefined;
		// It tells of the same track again after each hold.
		onTrack.once(({ onReceiveRtp }) =>
			onReceiveRtp.subscribe(packet => {
				packet.payload.set(this.sounding.splice(0, packet.payload.length));
				void sender.sendRtp(packet);
			})
		);
		return connection;
	}
}

/** The byte by which telephones send a sample between -1 and 1: fine steps for soft sounds, coarse ones for loud sounds. */
function toMuLaw(sample: number): number {
	const magnitude = Math.min(Math.abs(sample) * 32_767, 32_635) + 132;
	const exponent = Math.floor(Math.log2(magnitude)) - 7;
	const mantissa = (magnitude >> (exponent + 3)) & 15;
	return ~((sample < 0 ? 128 : 0) | (exponent << 4) | mantissa) & 255;
}
