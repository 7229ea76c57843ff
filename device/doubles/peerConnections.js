/**
 * WebRTCModule of `react-native-webrtc`, for voice, after its Java sources: real connections that Node makes. Microphones
 * send a tone for as long as they are on. `werift` is handed in, as this runs beside other engines too.
 */
module.exports = function peerConnections({ RTCPeerConnection, MediaStreamTrack, RtpPacket, RtpHeader }, tell) {
	// By the id that the caller gives. Beside `pc`, an entry keeps the `track` whose sound is
	// already being counted.
	const connections = new Map();
	// Open microphones by track id. Each track also carries `isOn` and the `timer` that makes it
	// send.
	const microphones = new Map();
	const channels = new Map();
	let last = 0;
	let heard = 0;
	// One counter serves all kinds, so no number comes twice: the first microphone is
	// 'microphone-1' and its stream 'stream-2'.
	const newId = kind => `${kind}-${++last}`;

	const rtpParameters = {
		transactionId: '',
		rtcp: { cname: '', reducedSize: false },
		encodings: [],
		codecs: [],
		headerExtensions: []
	};
	// `mid` is null and `currentDirection` left out as long as the connection has not settled
	// them. The ids of the receiver and its track come from the connection's id alone, so they are
	// distinct only with one transceiver per connection, and callers pass the first.
	const describeTransceiver = (pcId, transceiver) => {
		const { mid = null, direction, currentDirection, sender } = transceiver;
		const track = { id: `heard-${pcId}`, peerConnectionId: pcId, kind: 'audio', enabled: true, readyState: 'live' };
		return {
			id: sender.trackId ?? sender.ssrc.toString(),
			peerConnectionId: pcId,
			mid,
			direction,
			...(currentDirection && { currentDirection }),
			isStopped: false,
			sender: { id: sender.ssrc.toString(), peerConnectionId: pcId, rtpParameters },
			receiver: { id: `receiver-${pcId}`, peerConnectionId: pcId, rtpParameters, track: { ...track, remote: true } }
		};
	};
	const sdpOf = ({ pc }) => {
		const { type, sdp } = pc.localDescription ?? {};
		return type ? { type, sdp } : {};
	};
	// The common reply to all four steps of offer and answer. Here a transceiver goes by the
	// `ssrc` of its sender, and its state is read at the time of the call, so this has to come
	// after the step itself.
	const answerOf = ({ pc }, sdpInfo) => ({
		sdpInfo,
		newTransceivers: [],
		transceiversInfo: pc.getTransceivers().map(({ sender, mid = null, currentDirection }) => ({
			transceiverId: sender.ssrc.toString(),
			mid,
			isStopped: false,
			...(currentDirection && { currentDirection }),
			senderRtpParameters: rtpParameters,
			receiverRtpParameters: rtpParameters
		}))
	});
	const get = pcId => {
		const connection = connections.get(pcId);
		if (!connection) throw new Error(`There is no peer connection ${pcId}`);
		return connection;
	};

	// Used for channels opened on this side and by the peer alike. Each gets a tag of its own, by
	// which later sends find it, and its events are told from then on. Until the channel has an
	// id, -1 is given.
	function follow(pcId, peerConnectionId, channel) {
		const reactTag = newId('channel');
		channels.set(reactTag, channel);
		channel.stateChanged.subscribe(state =>
			tell('dataChannelStateChanged', { reactTag, peerConnectionId, id: channel.id, state })
		);
		channel.onMessage.subscribe(data =>
			tell('dataChannelReceiveMessage', { reactTag, peerConnectionId, type: 'text', data: data.toString() })
		);
		const { label, id = -1, readyState } = channel;
		return { peerConnectionId: pcId, reactTag, label, id, ordered: true, negotiated: false, protocol: '', readyState };
	}

	function speak(track) {
		let sequenceNumber = 0;
		// Payload type 0 is PCMU, with 8000 samples a second of one byte each, so 20 ms make 160
		// bytes and the timestamp grows by 160 a packet: number 3 has 480. The sequence number has
		// 16 bits and goes from 65535 to 0.
		return setInterval(() => {
			sequenceNumber = (sequenceNumber + 1) & 0xffff;
			const header = new RtpHeader({ payloadType: 0, sequenceNumber, timestamp: sequenceNumber * 160, ssrc: 1 });
			// A microphone that is switched off goes on sending, but silence, which is 0xff in
			// PCMU.
			track.writeRtp(new RtpPacket(header, Buffer.alloc(160, track.isOn ? 0x10 : 0xff)));
		}, 20);
	}

	const module = {
		mediaStreamCreate() {},
		mediaStreamAddTrack() {},
		mediaStreamRemoveTrack() {},
		mediaStreamRelease() {},
		getUserMedia(_constraints, success) {
			const id = newId('microphone');
			const track = new MediaStreamTrack({ kind: 'audio' });
			microphones.set(id, Object.assign(track, { isOn: true }));
			track.timer = speak(track);
			// The -1 marks a track of this device, and `mediaStreamTrackSetEnabled` heeds no
			// other.
			success(newId('stream'), [
				{ id, kind: 'audio', remote: false, enabled: true, readyState: 'live', peerConnectionId: -1, settings: {} }
			]);
		},
		mediaStreamTrackSetEnabled(pcId, id, enabled) {
			if (pcId === -1 && microphones.has(id)) microphones.get(id).isOn = enabled;
		},
		mediaStreamTrackRelease(id) {
			// The timer is reached through the entry, so it must be stopped before the entry goes.
			// Otherwise it would send on without end.
			clearInterval(microphones.get(id)?.timer);
			microphones.delete(id);
		},
		peerConnectionInit({ iceServers }, pcId) {
			const pc = new RTCPeerConnection({ iceServers });
			const connection = { pc };
			connections.set(pcId, connection);
			// `name` turns a value into the event's name and body, which are spread into `tell`.
			const state = (event, name) => event.subscribe(value => tell(...name(value)));
			state(pc.connectionStateChange, connectionState => ['peerConnectionStateChanged', { pcId, connectionState }]);
			state(pc.iceConnectionStateChange, iceConnectionState => [
				'peerConnectionIceConnectionChanged',
				{ pcId, iceConnectionState }
			]);
			state(pc.signalingStateChange, signalingState => [
				'peerConnectionSignalingStateChanged',
				{ pcId, signalingState }
			]);
			// The description goes along only when gathering is complete, read at that moment from
			// the connection.
			state(pc.iceGatheringStateChange, iceGatheringState => [
				'peerConnectionIceGatheringChanged',
				{ pcId, iceGatheringState, ...(iceGatheringState === 'complete' && { sdp: sdpOf(connection) }) }
			]);
			pc.onNegotiationneeded.subscribe(() => tell('peerConnectionOnRenegotiationNeeded', { pcId }));
			pc.onDataChannel.subscribe(channel =>
				tell('peerConnectionDidOpenDataChannel', { pcId, dataChannel: follow(pcId, pcId, channel) })
			);
			pc.onTrack.subscribe(track => {
				const [transceiver] = pc.getTransceivers();
				const described = describeTransceiver(pcId, transceiver);
				tell('peerConnectionOnTrack', { pcId, streams: [], receiver: described.receiver, transceiver: described });
				// The app is told each time, but the packets of one track are subscribed to once.
				// Otherwise each would be counted twice.
				if (connection.track === track) return;
				connection.track = track;
				track.onReceiveRtp.subscribe(({ payload }) => {
					// PCMU has two zeros, 0xff and 0x7f, and the mask makes both 0x7f. A single
					// other byte is enough: 0x10 stays 0x10, so the packet counts, once.
					if (payload.some(byte => (byte & 0x7f) !== 0x7f)) heard += 1;
				});
			});
			return true;
		},
		peerConnectionAddTrack(pcId, trackId) {
			const { pc } = get(pcId);
			const sender = pc.addTrack(microphones.get(trackId));
			const transceiver = describeTransceiver(pcId, pc.getTransceivers()[0]);
			return { transceiverOrder: 0, transceiver, sender: { ...transceiver.sender, id: sender.ssrc.toString() } };
		},
		async senderReplaceTrack(pcId, _senderId, trackId) {
			const [sender] = get(pcId).pc.getSenders();
			if (trackId) await sender.replaceTrack(microphones.get(trackId));
		},
		async transceiverSetDirection(pcId, _senderId, direction) {
			get(pcId).pc.getTransceivers()[0].setDirection(direction);
		},
		createDataChannel: (pcId, label) => follow(pcId, pcId, get(pcId).pc.createDataChannel(label)),
		// Data for a tag that is unknown or disposed of is dropped without an error.
		dataChannelSend: (_pcId, reactTag, data) => void channels.get(reactTag)?.send(data),
		dataChannelClose() {},
		dataChannelDispose: (_pcId, reactTag) => void channels.delete(reactTag),
		async peerConnectionCreateOffer(pcId) {
			const { type, sdp } = await get(pcId).pc.createOffer();
			return answerOf(get(pcId), { type, sdp });
		},
		async peerConnectionCreateAnswer(pcId) {
			const { type, sdp } = await get(pcId).pc.createAnswer();
			return answerOf(get(pcId), { type, sdp });
		},
		async peerConnectionSetLocalDescription(pcId, description) {
			const { pc } = get(pcId);
			// Otherwise it asks a server on the internet for its own address, and waits for the answer.
			for (const { connection } of pc.iceTransports) connection.stunServer = undefined;
			await pc.setLocalDescription(description);
			// The description is read back from the connection, whereas the remote one below is
			// returned as it was handed in.
			return answerOf(get(pcId), sdpOf(get(pcId)));
		},
		async peerConnectionSetRemoteDescription(pcId, description) {
			await get(pcId).pc.setRemoteDescription(description);
			return answerOf(get(pcId), description);
		},
		peerConnectionClose(pcId) {
			const { pc } = get(pcId);
			// Closing again does nothing. The entry stays until `peerConnectionDispose`, after
			// which calls with this id throw.
			if (pc.signalingState !== 'closed') void pc.close();
		},
		peerConnectionDispose: pcId => void connections.delete(pcId),
		addListener() {},
		removeListeners() {}
	};
	return {
		module,
		/** How many microphones are open. */
		openMicrophones: () => microphones.size,
		/** How many pieces of sound have arrived, silence left out. */
		heard: () => heard
	};
};
